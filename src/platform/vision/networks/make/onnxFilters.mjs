// How the nodes of .onnx files convolve. `weightOf` tells how much an input channel at a place counts for an output channel.

const convolutions = {
  Conv: ({inputs: [, filter, bias], settings: {group, strides, dilations, pads}}, weights) => {
    const {shape, values} = weights.get(filter);
    const [outChannels, inChannels, height, width] = shape;
    const [top, left, bottom, right] = pads;
    return {
      size: [height, width],
      outChannels,
      weightOf: (output, input, place) => values[(output * inChannels + input) * height * width + place],
      bias: weights.get(bias)?.values,
      isDepthwise: group > 1,
      attributes: {
        strides,
        pad: [
          [0, 0],
          [top, bottom],
          [left, right],
          [0, 0],
        ],
        dilations,
      },
    };
  },

  MatMul: ({inputs: [, matrix]}, weights) => {
    const {shape, values} = weights.get(matrix);
    return {outChannels: shape[1], weightOf: (output, input) => values[input * shape[1] + output]};
  },

  // Makes a picture twice as high and wide. Until the node "DepthToSpace" lays them out, the new pixels stay together as
  // channels of the old one they come from: `side` rows of as many pixels.
  ConvTranspose: ({inputs: [, filter]}, weights, channelsBefore) => {
    const {shape, values} = weights.get(filter);
    const [inChannels, outChannels] = shape;
    const sideBefore = Math.sqrt(channelsBefore / inChannels);
    const side = sideBefore * 2;
    return {
      outChannels: side * side * outChannels,
      weightOf: (output, input) => {
        const pixel = Math.floor(output / outChannels);
        const [row, column] = [Math.floor(pixel / side), pixel % side];
        const pixelBefore = Math.floor(row / 2) * sideBefore + Math.floor(column / 2);
        if (pixelBefore !== Math.floor(input / inChannels)) return 0;
        const pair = (input % inChannels) * outChannels + (output % outChannels);
        return values[pair * 4 + (row % 2) * 2 + (column % 2)];
      },
    };
  },
};

/** Returns the filter of a node, or nothing if the node has none. */
export const filterOf = (node, weights, channelsBefore) =>
  weights.has(node.inputs[1]) ? convolutions[node.kind]?.(node, weights, channelsBefore) : undefined;

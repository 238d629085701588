// Writes the networks that find and read a card's code lines, from what trainCodeNetworks.py has made:
//   node codeNetworks.mjs finder.onnx reader.onnx
import {readFileSync} from 'node:fs';
import {toHalf} from '../halfFloat.mjs';
import {NetworkFile} from './NetworkFile.mjs';

/** The fields of .onnx files that are needed here, by the numbers that the format gives them. */
const MODEL = {graph: 7};
const GRAPH = {nodes: 1, weights: 5};
const WEIGHTS = {shape: 1, name: 8, values: 9};
const NODE = {inputs: 1, outputs: 2, kind: 4, settings: 5};
const SETTING = {name: 1, values: 8};

/** Reads a Protocol Buffers message, the format of .onnx files. Returns the values of each field by its number. */
function fieldsOf(bytes) {
  const fields = {};
  let at = 0;
  const number = () => {
    let value = 0n;
    for (let shift = 0n; ; shift += 7n) {
      const byte = bytes[at++];
      value |= BigInt(byte & 127) << shift;
      if (byte < 128) return Number(BigInt.asIntN(64, value));
    }
  };
  const readers = {
    0: number,
    2: () => {
      const length = number();
      at += length;
      return bytes.subarray(at - length, at);
    },
    5: () => {
      at += 4;
      return bytes.readFloatLE(at - 4);
    },
  };
  while (at < bytes.length) {
    const key = number();
    fields[key >> 3] ??= [];
    fields[key >> 3].push(readers[key & 7]());
  }
  return fields;
}

function convert(path, name) {
  const graph = fieldsOf(fieldsOf(readFileSync(path))[MODEL.graph][0]);
  const weights = new Map(
    graph[GRAPH.weights].map(fieldsOf).map(tensor => {
      const values = new Float32Array(new Uint8Array(tensor[WEIGHTS.values][0]).buffer);
      return [String(tensor[WEIGHTS.name][0]), {shape: tensor[WEIGHTS.shape], values}];
    }),
  );
  const file = new NetworkFile();
  const results = new Map([['image', 0]]);

  const convolve = (
    [image, filterName, biasName],
    {pads: [top, left, bottom, right], strides, dilations},
  ) => {
    const {shape, values} = weights.get(filterName);
    const [outChannels, inChannels, height, width] = shape;
    const places = height * width;
    // In an .onnx file the output channels come first, and the app's engine wants them last.
    const filter = Uint16Array.from(values, (_, i) => {
      const [output, input, place] = [
        i % outChannels,
        Math.floor(i / outChannels) % inChannels,
        Math.floor(i / outChannels / inChannels),
      ];
      return toHalf(values[(output * inChannels + input) * places + place]);
    });
    const bias = Uint16Array.from(weights.get(biasName).values, toHalf);
    return {
      kernel: 'FusedConv2D',
      inputs: {x: results.get(image)},
      weights: {
        filter: file.addFilter([height, width, inChannels, outChannels], filter),
        bias: file.addWeights([outChannels], bias),
      },
      attributes: {
        strides,
        pad: [
          [0, 0],
          [top, bottom],
          [left, right],
          [0, 0],
        ],
        dataFormat: 'NHWC',
        dilations,
        activation: 'linear',
      },
    };
  };
  const steps = {
    Conv: convolve,
    Resize: ([images]) => ({
      kernel: 'ResizeNearestNeighbor',
      inputs: {images: results.get(images)},
      attributes: {alignCorners: false, halfPixelCenters: false},
      enlarge: 4,
    }),
    Add: ([a, b]) => ({kernel: 'Add', inputs: {a: results.get(a), b: results.get(b)}, attributes: {}}),
  };

  for (const node of graph[GRAPH.nodes].map(fieldsOf)) {
    const [kind, inputs, output] = [
      String(node[NODE.kind][0]),
      (node[NODE.inputs] ?? []).map(String),
      String(node[NODE.outputs][0]),
    ];
    if (kind === 'Relu') {
      file.steps.at(-1).attributes.activation = 'relu';
      results.set(output, results.get(inputs[0]));
    } else if (steps[kind]) {
      const settings = (node[NODE.settings] ?? [])
        .map(fieldsOf)
        .map(setting => [String(setting[SETTING.name][0]), setting[SETTING.values]]);
      results.set(output, file.addStep(steps[kind](inputs, Object.fromEntries(settings))));
    }
    // All other steps only reshape the result, and the app can do without that.
  }
  file.write(name, {values: file.steps.length});
}

const [finder, reader] = process.argv.slice(2);
convert(finder, 'codeFinder');
convert(reader, 'codeReader');

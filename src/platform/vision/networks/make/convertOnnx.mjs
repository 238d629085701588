import {toHalf} from '../halfFloat.mjs';
import {at, mergeChanges, UNCHANGED} from './channelChanges.mjs';
import {NetworkFile} from './NetworkFile.mjs';
import {filterOf} from './onnxFilters.mjs';

/** The reader of print compares the places of a line in eight ways at once. */
const HEADS = 8;

/** Nodes that only arrange results anew. TensorFlow.js works out shapes by itself. */
const ARRANGING = ['Cast', 'Concat', 'Flatten', 'Reshape', 'Slice', 'Squeeze', 'Transpose'];

const CONVOLUTION = {
  strides: [1, 1],
  pad: 'valid',
  dataFormat: 'NHWC',
  dilations: [1, 1],
  activation: 'linear',
};

const halves = (length, numberOf) => Uint16Array.from({length}, (_, i) => toHalf(numberOf(i)));

/**
 * Writes a network from an .onnx file in the app's own format, as steps of TensorFlow.js. Its first `exactFilters` filters
 * keep 16 bits.
 */
export function convertOnnx({nodes, weights}, name, exactFilters = 0) {
  const file = new NetworkFile();
  const [image, firstFilter] = nodes[0].inputs;
  /** The steps that give a result, by its name. If there are several, their channels follow one another. */
  const results = new Map([[image, [0]]]);
  /** How many channels each step's result has. */
  const channels = [weights.get(firstFilter).shape[1]];

  function add(kernel, inputs, attributes = {}, more = {}) {
    const step = file.addStep({kernel, inputs, ...more, attributes});
    channels[step] = channels[Object.values(inputs)[0]];
    return step;
  }

  let filterCount = 0;
  const addFilter = (shape, filter) =>
    filterCount++ < exactFilters ? file.addWeights(shape, filter) : file.addFilter(shape, filter);

  /** Adds a convolution. Its weights take up the change that follows. */
  function convolve(x, filter, {factor, shift}) {
    const {size = [1, 1], outChannels, weightOf, bias = [0], isDepthwise, attributes} = filter;
    const inChannels = isDepthwise ? 1 : channels[x];
    const values = halves(size[0] * size[1] * inChannels * outChannels, i => {
      const [output, input] = [i % outChannels, Math.floor(i / outChannels) % inChannels];
      return weightOf(output, input, Math.floor(i / outChannels / inChannels)) * at(factor, output);
    });
    const biases = halves(outChannels, i => at(bias, i) * at(factor, i) + at(shift, i));
    const shape = [...size, ...(isDepthwise ? [outChannels, 1] : [inChannels, outChannels])];
    const used = {filter: addFilter(shape, values), bias: file.addWeights([outChannels], biases)};
    const kernel = isDepthwise ? 'FusedDepthwiseConv2D' : 'FusedConv2D';
    const step = add(kernel, {x}, {...CONVOLUTION, ...attributes}, {weights: used});
    channels[step] = outChannels;
    return step;
  }

  /** Adds the convolution of a result that several steps give: one convolution for each step, and their sum. */
  function convolveAll([first, ...others], filter, change) {
    const parts = [convolve(first, filter, change)];
    let start = channels[first];
    for (const x of others) {
      const weightOf = (output, input, place) => filter.weightOf(output, start + input, place);
      // The sum needs the bias only once.
      parts.push(convolve(x, {...filter, weightOf, bias: [0]}, {...change, shift: [0]}));
      start += channels[x];
    }
    return parts.reduceRight((b, a) => add('Add', {a, b}));
  }

  const applyChange = (x, change) =>
    change === UNCHANGED
      ? x
      : convolve(x, {outChannels: channels[x], weightOf: () => 1, isDepthwise: true}, change);

  /** Limits a result. Convolutions do this themselves. */
  function limit(x, kernel) {
    const {attributes} = file.steps[x - 1];
    if (!attributes.activation) return add(kernel, {x});
    attributes.activation = kernel.toLowerCase();
    return x;
  }

  /**
   * Adds the steps of attention: each place of a line learns from those that match it. The channels of `x` are what each
   * place looks for, what it's found by, and what it tells.
   */
  function attend(x) {
    const size = channels[x] / 3 / HEADS;
    const places = add('Reshape', {x}, {shape: [-1, 3 * HEADS, size]});
    const heads = add('Transpose', {x: places}, {perm: [1, 0, 2]});
    const [queries, keys, values] = [0, 1, 2].map(i =>
      add('Slice', {x: heads}, {begin: [i * HEADS, 0, 0], size: [HEADS, -1, size]}),
    );
    const matches = add('BatchMatMul', {a: queries, b: keys}, {transposeA: false, transposeB: true});
    const scale = file.addWeights([1], Uint16Array.of(toHalf(size ** -0.5)));
    const logits = add('Multiply', {a: matches}, {}, {weights: {b: scale}});
    const shares = add('Softmax', {logits}, {dim: 2});
    const learned = add('BatchMatMul', {a: shares, b: values}, {transposeA: false, transposeB: false});
    const line = add('Transpose', {x: learned}, {perm: [1, 0, 2]});
    const step = add('Reshape', {x: line}, {shape: [1, 1, -1, HEADS * size]});
    channels[step] = HEADS * size;
    return step;
  }

  /** Adds the steps of all nodes without a filter that calculate something. */
  const kernels = {
    Change: ([x]) => x,
    Relu: ([x]) => limit(x, 'Relu'),
    Clip: ([x]) => limit(x, 'Relu6'),
    HardSigmoid: ([x], {settings: {alpha, beta}}) => {
      const sixfold = limit(applyChange(x, {factor: [6 * alpha], shift: [6 * beta]}), 'Relu6');
      return applyChange(sixfold, {factor: [1 / 6], shift: [0]});
    },
    Sigmoid: ([x]) => add('Sigmoid', {x}),
    Sqrt: ([x]) => add('Sqrt', {x}),
    Pow: ([x]) => add('Square', {x}),
    Add: ([a, b]) => add('Add', {a, b}),
    Sub: ([a, b]) => add('Sub', {a, b}),
    Mul: ([a, b]) => add('Multiply', {a, b}),
    Div: ([a, b]) => add('RealDiv', {a, b}),
    Resize: ([images], {inputs}) =>
      add(
        'ResizeNearestNeighbor',
        {images},
        {alignCorners: false, halfPixelCenters: false},
        {enlarge: weights.get(inputs[2]).values[3]},
      ),
    DepthToSpace: ([x], {settings: {blocksize}}) =>
      add('DepthToSpace', {x}, {blockSize: blocksize, dataFormat: 'NHWC'}),
    AveragePool: ([x], {settings: {kernel_shape, strides}}) =>
      add('AvgPool', {x}, {filterSize: kernel_shape, strides, pad: 'valid'}),
    GlobalAveragePool: ([x]) => add('Mean', {x}, {axis: [1, 2], keepDims: true}),
    ReduceMean: ([x]) => {
      const step = add('Mean', {x}, {axis: 3, keepDims: true});
      channels[step] = 1;
      return step;
    },
    // Attention has a softmax in its middle. `attend` also does what the nodes before and after that do: they scale results
    // and multiply them with each other. The last softmax isn't needed: it only turns ratings into shares.
    Softmax: ([x], {settings: {axis}}) => (axis === 3 ? attend(x) : x),
    MatMul: ([x]) => x,
  };

  for (const node of mergeChanges({nodes, weights})) {
    const steps = node.inputs.flatMap(input => results.get(input) ?? []);
    if (!steps.length || node.kind === 'Shape') continue;
    const filter = filterOf(node, weights, channels[steps[0]]);
    if (filter) results.set(node.output, [convolveAll(steps, filter, node.change)]);
    else if (kernels[node.kind]) {
      results.set(node.output, [applyChange(kernels[node.kind](steps, node), node.change)]);
    } else if (ARRANGING.includes(node.kind)) results.set(node.output, steps);
    else throw new Error(`${node.output} comes from an unknown node, ${node.kind}`);
  }
  const outputs = {values: file.steps.length};
  file.noteDoneResults(outputs);
  file.write(name, outputs);
}

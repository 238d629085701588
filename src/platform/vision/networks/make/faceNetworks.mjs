// Writes the networks that find and read faces, from those that two npm packages ship (MediaPipe's, Apache-2.0):
//   npm install --no-save flatbuffers@25.9.23 @mediapipe/face_detection@0.4.1657300184 @mediapipe/face_mesh@0.4.1657299874
//   node faceNetworks.mjs
import {readFileSync} from 'node:fs';
import {createRequire} from 'node:module';
import {dirname, join} from 'node:path';
import {toObject} from 'flatbuffers/mjs/flexbuffers.js';
import {NetworkFile} from './NetworkFile.mjs';

const {resolve} = createRequire(import.meta.url);
const shipped = (name, file) => readFileSync(join(dirname(resolve(`${name}/package.json`)), file));

const FLOAT16 = 1;
const CONV = 3;
const DEQUANTIZE = 6;

/** The parts of the .tflite format, a FlatBuffer, that these networks use. */
function readTflite(bytes) {
  const b = Buffer.from(bytes);
  const follow = place => place + b.readUInt32LE(place);
  const field = (table, i) => {
    const fields = table - b.readInt32LE(table);
    const offset = 4 + i * 2 < b.readUInt16LE(fields) ? b.readUInt16LE(fields + 4 + i * 2) : 0;
    return offset && table + offset;
  };
  const list = (table, i, read) => {
    const start = field(table, i) && follow(field(table, i));
    return start ? Array.from({length: b.readUInt32LE(start)}, (_, k) => read(start + 4 + k * 4)) : [];
  };
  const blob = (table, i) => {
    const start = field(table, i) && follow(field(table, i));
    return start ? b.subarray(start + 4, start + 4 + b.readUInt32LE(start)) : Buffer.alloc(0);
  };
  const int = (table, i) => (field(table, i) ? b.readInt32LE(field(table, i)) : 0);
  const byte = (table, i) => (field(table, i) ? b.readInt8(field(table, i)) : 0);
  const ints = (table, i) => list(table, i, place => b.readInt32LE(place));

  const model = follow(0);
  const codes = list(model, 1, follow).map(
    code => blob(code, 1).toString() || Math.max(byte(code, 0), int(code, 3)),
  );
  const buffers = list(model, 4, follow);
  const graph = list(model, 2, follow)[0];
  return {
    inputs: ints(graph, 1),
    outputs: ints(graph, 2),
    tensors: list(graph, 0, follow).map(tensor => ({
      shape: ints(tensor, 0),
      type: byte(tensor, 1),
      name: blob(tensor, 3).toString(),
      bytes: blob(buffers[int(tensor, 2)], 0),
    })),
    steps: list(graph, 3, follow).map(step => {
      const options = field(step, 4) && follow(field(step, 4));
      return {
        code: codes[int(step, 0)],
        inputs: ints(step, 1),
        outputs: ints(step, 2),
        byte: i => (options ? byte(options, i) : 0),
        int: i => (options ? int(options, i) : 0),
        custom: blob(step, 5),
      };
    }),
  };
}

/** Writes the steps that lead from one tensor to the outputs, in TensorFlow.js's terms, and their weights. */
function write(name, {tensors, steps}, input, outputs, more) {
  const producerOf = tensor => steps.find(step => step.outputs.includes(tensor));
  const file = new NetworkFile();
  const numbers = new Map([[input, 0]]);

  /** Adds weights to the file. Only filters need a `shape`, because the app's engine wants theirs in another order. */
  const weight = (tensor, shape, arrange = halves => halves) => {
    const step = producerOf(tensor);
    const {type, bytes, shape: ownShape} = tensors[step?.code === DEQUANTIZE ? step.inputs[0] : tensor];
    if (type !== FLOAT16) throw new Error(`${tensors[tensor].name} has no 16-bit weights`);
    const halves = arrange(new Uint16Array(new Uint8Array(bytes).buffer));
    return shape ? file.addFilter(shape, halves) : file.addWeights(ownShape, halves);
  };
  const add = (kernel, inputs, attributes = {}, weights = undefined) =>
    file.addStep({kernel, inputs, weights, attributes});
  const relu = wanted => wanted && add('Relu', {x: file.steps.length});

  /** Writes each kind of step, by its number in the .tflite format. */
  const kernels = {
    0: step => {
      add('Add', {a: number(step.inputs[0]), b: number(step.inputs[1])});
      relu(step.byte(0) === 1);
    },
    3: step => {
      const [outChannels, height, width, inChannels] = tensors[step.inputs[1]].shape;
      // The output channels come first here and last in TensorFlow.js.
      const weightsPerChannel = height * width * inChannels;
      const arrange = halves =>
        halves.map((_, i) => halves[(i % outChannels) * weightsPerChannel + Math.floor(i / outChannels)]);
      convolve(
        'FusedConv2D',
        step,
        weight(step.inputs[1], [height, width, inChannels, outChannels], arrange),
        step.byte(3),
      );
    },
    4: step => {
      const [, height, width, inChannels] = tensors[step.inputs[1]].shape;
      convolve(
        'FusedDepthwiseConv2D',
        step,
        weight(step.inputs[1], [height, width, inChannels, 1]),
        step.byte(4),
      );
    },
    17: step => {
      const [strides, filterSize] = [
        [step.int(2), step.int(1)],
        [step.int(4), step.int(3)],
      ];
      add(
        'MaxPool',
        {x: number(step.inputs[0])},
        {filterSize, strides, pad: step.byte(0) ? 'valid' : 'same'},
      );
    },
    19: step => add('Relu', {x: number(step.inputs[0])}),
    22: step => add('Reshape', {x: number(step.inputs[0])}, {shape: tensors[step.outputs[0]].shape}),
    23: step => {
      const size = tensors[step.outputs[0]].shape.slice(1, 3);
      const attributes = {size, alignCorners: !!step.byte(2), halfPixelCenters: !!step.byte(3)};
      add('ResizeBilinear', {images: number(step.inputs[0])}, attributes);
    },
    34: step => {
      const pads = new Int32Array(new Uint8Array(tensors[step.inputs[1]].bytes).buffer);
      const paddings = [0, 2, 4, 6].map(i => [...pads.slice(i, i + 2)]);
      add('PadV2', {x: number(step.inputs[0])}, {paddings, constantValue: 0});
    },
    54: step => add('Prelu', {x: number(step.inputs[0])}, {}, {alpha: weight(step.inputs[1])}),
  };
  const convolve = (kernel, step, filter, activation) => {
    const attributes = {
      strides: [step.int(2), step.int(1)],
      pad: step.byte(0) ? 'valid' : 'same',
      dataFormat: 'NHWC',
      dilations: [1, 1],
      activation: activation === 1 ? 'relu' : 'linear',
    };
    add(kernel, {x: number(step.inputs[0])}, attributes, {filter, bias: weight(step.inputs[2])});
  };
  /** Returns the number of the step that gives this tensor. Adds that step first, and all steps that it needs. */
  const number = tensor => {
    if (!numbers.has(tensor)) {
      const step = producerOf(tensor);
      if (!kernels[step?.code])
        throw new Error(`${tensors[tensor].name} comes from an unknown step, ${step?.code}`);
      kernels[step.code](step);
      numbers.set(tensor, file.steps.length);
    }
    return numbers.get(tensor);
  };

  const numbered = Object.entries(outputs).map(([output, tensor]) => [output, number(tensor)]);
  file.write(name, Object.fromEntries(numbered), more);
}

const finder = readTflite(shipped('@mediapipe/face_detection', 'face_detection_full_range.tflite'));
write('faceFinder', finder, finder.inputs[0], {boxes: finder.outputs[0], scores: finder.outputs[1]});

// The package's data file starts with face_landmark_with_attention.tflite. Its steps between the networks, which cut
// the eyes out of the mesh's features, are done by eyeOpenness.ts.
const mesh = readTflite(
  shipped('@mediapipe/face_mesh', 'face_mesh_solution_packed_assets.data').subarray(0, 2495952),
);
const producerOf = tensor => mesh.steps.find(step => step.outputs.includes(tensor));
const stepBefore = (tensor, code) => {
  let step = producerOf(tensor);
  while (step.code !== code) step = producerOf(step.inputs[0]);
  return step;
};
/** Returns the result of this name as its last convolution gives it. */
const resultOf = name =>
  stepBefore(
    mesh.outputs.find(tensor => mesh.tensors[tensor].name === name),
    CONV,
  ).outputs[0];
const eye = name => {
  const lids = resultOf(name);
  const cut = stepBefore(lids, 'TransformTensorBilinear');
  return {lids, cut, outline: toObject(new Uint8Array(producerOf(cut.inputs[1]).custom).buffer).subset_idxs};
};
// The network calls the eye at the image's left the left one; it's the person's right.
const [rightEye, leftEye] = [eye('output_left_eye'), eye('output_right_eye')];
write('faceMesh', mesh, mesh.inputs[0], {
  points: resultOf('output_mesh_identity'),
  features: leftEye.cut.inputs[0],
  face: resultOf('conv_faceflag'),
});
for (const [name, {lids, cut, outline}] of Object.entries({leftEye, rightEye})) {
  write(name, mesh, cut.outputs[0], {lids}, {outline});
}

// Writes codeFinder.bin and codeReader.bin from what trainCodeNetworks.py made: node codeNetworks.mjs finder.onnx reader.onnx
import {readFileSync} from 'node:fs';
import {NetworkFile} from './NetworkFile.mjs';

/** Reads the fields of a Protocol Buffers message, the format of .onnx files: lists of values by field number. */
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

function toHalf(value) {
  const bits = new Uint32Array(Float32Array.of(value).buffer)[0];
  const sign = (bits >>> 16) & 0x8000;
  const exponent = ((bits >>> 23) & 255) - 112;
  const rest = bits & 0x7fffff;
  if (exponent > 0) return sign | (((exponent << 10) | (rest >> 13)) + ((rest >> 12) & 1));
  const shift = 14 - exponent;
  return shift > 24 ? sign : sign | (((rest | 0x800000) + (1 << (shift - 1))) >> shift);
}

function convert(path, name) {
  const graph = fieldsOf(fieldsOf(readFileSync(path))[7][0]);
  const weights = new Map(
    graph[5].map(fieldsOf).map(tensor => {
      const values = new Float32Array(new Uint8Array(tensor[9][0]).buffer);
      return [String(tensor[8][0]), {shape: tensor[1], values}];
    }),
  );
  const file = new NetworkFile();
  const results = new Map([['image', 0]]);

  const convolve = (
    [image, filterName, biasName],
    {pads: [top, left, bottom, right], strides, dilations},
  ) => {
    const {shape, values} = weights.get(filterName);
    const [outs, ins, high, wide] = shape;
    const places = high * wide;
    // This file has the outputs first, the engine wants them last.
    const filter = Uint16Array.from(values, (_, i) => {
      const [out, input, place] = [i % outs, Math.floor(i / outs) % ins, Math.floor(i / outs / ins)];
      return toHalf(values[(out * ins + input) * places + place]);
    });
    const bias = Uint16Array.from(weights.get(biasName).values, toHalf);
    return {
      kernel: 'FusedConv2D',
      inputs: {x: results.get(image)},
      weights: {
        filter: file.addWeights([high, wide, ins, outs], filter),
        bias: file.addWeights([outs], bias),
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

  for (const node of graph[1].map(fieldsOf)) {
    const [kind, inputs, output] = [String(node[4][0]), (node[1] ?? []).map(String), String(node[2][0])];
    if (kind === 'Relu') {
      file.steps.at(-1).attributes.activation = 'relu';
      results.set(output, results.get(inputs[0]));
    } else if (steps[kind]) {
      const settings = (node[5] ?? []).map(fieldsOf).map(setting => [String(setting[1][0]), setting[8]]);
      results.set(output, file.addStep(steps[kind](inputs, Object.fromEntries(settings))));
    }
    // All other steps only reshape the answer, which isn't needed.
  }
  file.write(name, {values: file.steps.length});
}

const [finder, reader] = process.argv.slice(2);
convert(finder, 'codeFinder');
convert(reader, 'codeReader');

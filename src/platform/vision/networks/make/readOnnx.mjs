import {readFileSync} from 'node:fs';

/** The fields of .onnx files that are needed here, by the numbers that the format gives them. */
const MODEL = {graph: 7};
const GRAPH = {nodes: 1, weights: 5};
const WEIGHTS = {shape: 1, type: 2, name: 8, values: 9};
const NODE = {inputs: 1, outputs: 2, kind: 4, settings: 5};
const SETTING = {name: 1, fraction: 2, number: 3, weights: 5, numbers: 8};
const FLOAT32 = 1;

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

function weightsOf({[WEIGHTS.shape]: shape = [], [WEIGHTS.type]: [type], [WEIGHTS.values]: [bytes] = []}) {
  // Other types are only used for shapes, which aren't needed here.
  return {shape, values: new Float32Array(type === FLOAT32 ? new Uint8Array(bytes).buffer : 0)};
}

function settingsOf(node) {
  const settings = (node[NODE.settings] ?? []).map(fieldsOf);
  return Object.fromEntries(
    settings.map(setting => [
      String(setting[SETTING.name][0]),
      setting[SETTING.numbers] ?? setting[SETTING.number]?.[0] ?? setting[SETTING.fraction]?.[0],
    ]),
  );
}

/** Reads a network: its nodes, in the order in which they run, and its weights by their names. */
export function readOnnx(path) {
  const graph = fieldsOf(fieldsOf(readFileSync(path))[MODEL.graph][0]);
  const weights = new Map();
  for (const tensor of (graph[GRAPH.weights] ?? []).map(fieldsOf)) {
    weights.set(String(tensor[WEIGHTS.name][0]), weightsOf(tensor));
  }
  const nodes = [];
  for (const node of graph[GRAPH.nodes].map(fieldsOf)) {
    const [kind, output] = [String(node[NODE.kind][0]), String(node[NODE.outputs][0])];
    if (kind === 'Constant') {
      const [tensor] = fieldsOf(node[NODE.settings][0])[SETTING.weights];
      weights.set(output, weightsOf(fieldsOf(tensor)));
    } else {
      nodes.push({kind, inputs: (node[NODE.inputs] ?? []).map(String), output, settings: settingsOf(node)});
    }
  }
  return {nodes, weights};
}

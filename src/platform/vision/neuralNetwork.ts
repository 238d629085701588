import {setWasmPaths} from '@tensorflow/tfjs-backend-wasm';
import plainUrl from '@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm.wasm?url';
import simdUrl from '@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm-simd.wasm?url';
import {engine, env, type NamedAttrMap, setBackend, type Tensor, tensor} from '@tensorflow/tfjs-core';
import {fetchLargeFile} from '../fetchLargeFile';
import {loadedOnce} from '../workerCalls';
import {fromHalf} from './networks/halfFloat.mjs';

type Numbers = Record<string, number>;

interface Step {
  kernel: string;
  /** Earlier results by number: the network's input is number 0, the first step's result number 1. */
  inputs: Numbers;
  weights?: Numbers;
  attributes: NamedAttrMap;
  /** How much higher and wider than its input this step's result is, where that depends on the picture. */
  enlarge?: number;
  /** The results that no later step needs. Together, those for a whole photo would take hundreds of megabytes. */
  done?: number[];
}

interface Plan<Output extends string> {
  outputs: Record<Output, number>;
  steps: Step[];
  weights: {shape: number[]; offset: number; channels?: number}[];
  outline?: number[];
}

export interface NeuralNetwork<Output extends string> {
  /** Runs the network. Its input and its results are lists of numbers: one row after the other, pixel by pixel. */
  run(input: Float32Array, shape: number[]): Record<Output, Float32Array>;
  /** For an eye: the points of the face's mesh that lie around it. */
  outline: number[];
}

const startEngine = loadedOnce(async () => {
  // More threads would slow down the preview, which keeps the phone's other cores busy.
  env().set('WASM_HAS_MULTITHREAD_SUPPORT', false);
  setWasmPaths({
    'tfjs-backend-wasm.wasm': plainUrl,
    'tfjs-backend-wasm-simd.wasm': simdUrl,
    'tfjs-backend-wasm-threaded-simd.wasm': simdUrl, // never asked for, but it must have an address
  });
  if (!(await setBackend('wasm'))) throw new Error('The engine did not start');
});

/**
 * Loads a file of networks/: one line that describes the network's steps, then the weights as 16-bit numbers. Filters are
 * smaller: each weight has 8 bits, to be multiplied by the scale of its output channel, which has 16 bits.
 */
export async function loadNeuralNetwork<Output extends string>(url: string): Promise<NeuralNetwork<Output>> {
  const [answer] = await Promise.all([fetchLargeFile(url), startEngine()]);
  if (!answer.ok) throw new Error(`${url} answered ${answer.status}`);
  const file = new Uint8Array(await answer.arrayBuffer());
  const start = file.indexOf(10) + 1;
  const plan: Plan<Output> = JSON.parse(new TextDecoder().decode(file.subarray(0, start)));
  const readHalves = (at: number, length: number) =>
    Float32Array.from(new Uint16Array(file.buffer, start + at, length), fromHalf);
  const weights = plan.weights.map(({shape, offset, channels}) => {
    const size = shape.reduce((product, side) => product * side, 1);
    if (!channels) return tensor(readHalves(offset, size), shape);
    const scales = readHalves(offset, channels);
    const rounded = new Int8Array(file.buffer, start + offset + channels * 2, size);
    const values = Float32Array.from(rounded, (weight, i) => weight * scales[i % channels]!);
    return tensor(values, shape);
  });
  const pick = (from: Tensor[], numbers: Numbers = {}) =>
    Object.fromEntries(Object.entries(numbers).map(([name, number]) => [name, from[number]!]));

  return {
    outline: plan.outline ?? [],
    run(input, shape) {
      engine().startScope();
      try {
        const results = [tensor(input, shape)];
        for (const {kernel, inputs, weights: used, attributes, enlarge, done = []} of plan.steps) {
          const read = pick(results, inputs);
          const size = enlarge && read.images!.shape.slice(1, 3).map(side => side * enlarge);
          const known = size ? {...attributes, size} : attributes;
          results.push(engine().runKernel(kernel, {...read, ...pick(weights, used)}, known) as Tensor);
          for (const number of done) results[number]!.dispose();
        }
        const outputs = Object.entries(pick(results, plan.outputs));
        return Object.fromEntries(
          outputs.map(([name, result]) => [name, result.dataSync() as Float32Array]),
        ) as Record<Output, Float32Array>;
      } finally {
        engine().endScope();
      }
    },
  };
}

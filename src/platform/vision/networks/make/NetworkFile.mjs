import {writeFileSync} from 'node:fs';
import {join} from 'node:path';
import {fromHalf, toHalf} from '../halfFloat.mjs';

/** The largest signed number of 8 bits. */
const MAX_ROUNDED = 127;

/** A network as `loadNeuralNetwork` reads it: one line that describes its steps, then the weights. */
export class NetworkFile {
  steps = [];
  #weights = [];
  #chunks = [];
  #size = 0;

  /** Returns the number by which a step names these weights. */
  addWeights(shape, halves) {
    return this.#add({shape}, halves);
  }

  /**
   * Does the same for a filter. Filters make up nearly all of a file, so their weights are rounded to 8 bits. Each
   * output channel has its own scale, by which the app multiplies them again.
   */
  addFilter(shape, halves) {
    const channels = shape.findLast(side => side > 1) ?? 1;
    const largest = new Float32Array(channels);
    const values = Float32Array.from(halves, fromHalf);
    values.forEach((value, i) => {
      largest[i % channels] = Math.max(largest[i % channels], Math.abs(value));
    });
    const scales = Uint16Array.from(largest, size => toHalf(size / MAX_ROUNDED));
    // With an even length, because the 16-bit numbers that follow must start at an even place.
    const rounded = new Int8Array(values.length + (values.length % 2));
    values.forEach((value, i) => {
      const steps = Math.round(value / fromHalf(scales[i % channels]) || 0);
      rounded[i] = Math.max(-MAX_ROUNDED, Math.min(steps, MAX_ROUNDED));
    });
    return this.#add({shape, channels}, scales, rounded);
  }

  #add(weights, ...chunks) {
    this.#weights.push({...weights, offset: this.#size});
    for (const {buffer} of chunks) {
      this.#chunks.push(new Uint8Array(buffer));
      this.#size += buffer.byteLength;
    }
    return this.#weights.length - 1;
  }

  /** Returns the number by which later steps name this one's result. */
  addStep(step) {
    return this.steps.push(step);
  }

  /** Notes with each step which results no later step needs. */
  noteDoneResults(outputs) {
    const needed = new Set(Object.values(outputs));
    for (const step of this.steps.toReversed()) {
      step.done = Object.values(step.inputs).filter(number => !needed.has(number));
      for (const number of step.done) needed.add(number);
    }
  }

  write(name, outputs, more = {}) {
    const description = `${JSON.stringify({outputs, steps: this.steps, weights: this.#weights, ...more})}\n`;
    const even = description.padStart(description.length + (description.length % 2));
    writeFileSync(
      join(import.meta.dirname, '..', `${name}.bin`),
      Buffer.concat([Buffer.from(even), ...this.#chunks]),
    );
    console.log(name, this.steps.length, 'steps,', Math.round(this.#size / 1024), 'KiB');
  }
}

import {writeFileSync} from 'node:fs';
import {join} from 'node:path';

/** A network as `loadNeuralNetwork` reads it: one line that describes its steps, then the weights as 16-bit numbers. */
export class NetworkFile {
  steps = [];
  #weights = [];
  #chunks = [];
  #size = 0;

  /** Returns the number by which a step names these weights. */
  addWeights(shape, halves) {
    this.#weights.push({shape, offset: this.#size});
    this.#chunks.push(new Uint8Array(halves.buffer));
    this.#size += halves.length;
    return this.#weights.length - 1;
  }

  /** Returns the number by which later steps name this one's result. */
  addStep(step) {
    return this.steps.push(step);
  }

  write(name, outputs, more = {}) {
    const description = `${JSON.stringify({outputs, steps: this.steps, weights: this.#weights, ...more})}\n`;
    // The weights take two bytes each and must start at an even place.
    const even = description.padStart(description.length + (description.length % 2));
    writeFileSync(
      join(import.meta.dirname, '..', `${name}.bin`),
      Buffer.concat([Buffer.from(even), ...this.#chunks]),
    );
    console.log(name, this.steps.length, 'steps,', Math.round(this.#size / 512), 'KiB');
  }
}

const CHARACTERS = '<0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ';
const KINDS = CHARACTERS.length + 1;

export interface LikelyCharacter {
  character: string;
  likelihood: number;
  /** By how much it's likelier than the next best one: 0 is a guess, 10 is certain. */
  lead: number;
}

/**
 * The reader's result for a line: how likely a gap and every character are at each step along it. All likelihoods are
 * logarithms, so that adding them up rates a whole line.
 */
export class LineRatings {
  readonly steps: number;
  private readonly likelihoods: Float32Array;
  /** For each step, how likely it is that there are only gaps before it. */
  private readonly gaps = [0];

  constructor(ratings: Float32Array) {
    this.steps = ratings.length / KINDS;
    this.likelihoods = toLikelihoods(ratings);
    for (let step = 0; step < this.steps; step++) {
      this.gaps.push(this.gaps[step]! + this.likelihoods[step * KINDS]!);
    }
  }

  /** How likely it is that there are only gaps in the steps from `from` up to, but without, `to`. */
  gap(from: number, to: number): number {
    return to > from ? this.gaps[to]! - this.gaps[from]! : 0;
  }

  /** Returns the likeliest of the allowed characters at a step. A character also covers the steps before and after. */
  characterAt(centre: number, allowed: string): LikelyCharacter {
    let [character, likelihood, second] = ['', Number.NEGATIVE_INFINITY, Number.NEGATIVE_INFINITY];
    for (const candidate of allowed) {
      const at = centre * KINDS + CHARACTERS.indexOf(candidate) + 1;
      const total = this.likelihoods[at - KINDS]! + this.likelihoods[at]! + this.likelihoods[at + KINDS]!;
      if (total > likelihood) [character, likelihood, second] = [candidate, total, likelihood];
      else if (total > second) second = total;
    }
    return {character, likelihood, lead: likelihood - second};
  }
}

function toLikelihoods(ratings: Float32Array): Float32Array {
  const likelihoods = new Float32Array(ratings.length);
  for (let step = 0; step < ratings.length; step += KINDS) {
    const ofStep = ratings.subarray(step, step + KINDS);
    const highest = ofStep.reduce((a, b) => Math.max(a, b));
    const total = highest + Math.log(ofStep.reduce((sum, rating) => sum + Math.exp(rating - highest), 0));
    likelihoods.set(
      ofStep.map(rating => rating - total),
      step,
    );
  }
  return likelihoods;
}

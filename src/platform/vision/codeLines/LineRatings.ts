const CHARACTERS = '<0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ';
const KINDS = CHARACTERS.length + 1;

export interface LikelyCharacter {
  character: string;
  likelihood: number;
  /** By how much it's likelier than the next best one: 0 is a guess, 10 is certain. */
  lead: number;
}

/**
 * What the reader makes of a line: at each step along it, how likely a gap and every character are. All likelihoods
 * are logarithms, so that adding them up rates a whole line.
 */
export class LineRatings {
  readonly steps: number;
  private readonly likelihoods: Float32Array;
  /** For each step, how likely nothing but gaps is before it. */
  private readonly gaps = [0];

  constructor(ratings: Float32Array) {
    this.steps = ratings.length / KINDS;
    this.likelihoods = toLikelihoods(ratings);
    for (let step = 0; step < this.steps; step++) {
      this.gaps.push(this.gaps[step]! + this.likelihoods[step * KINDS]!);
    }
  }

  /** How likely there is nothing from one step up to, but without, another. */
  gap(from: number, to: number): number {
    return to > from ? this.gaps[to]! - this.gaps[from]! : 0;
  }

  /** The likeliest of some characters at a step and its two neighbours, which a character covers too. */
  characterAt(centre: number, allowed: string): LikelyCharacter {
    let [character, likelihood, second] = ['', Number.NEGATIVE_INFINITY, Number.NEGATIVE_INFINITY];
    for (const candidate of allowed) {
      const at = centre * KINDS + CHARACTERS.indexOf(candidate) + 1;
      const own = this.likelihoods[at - KINDS]! + this.likelihoods[at]! + this.likelihoods[at + KINDS]!;
      if (own > likelihood) [character, likelihood, second] = [candidate, own, likelihood];
      else if (own > second) second = own;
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

// Networks multiply the channels of a result by constants and add others, one node after the other. Here, all of these
// nodes become one change: each channel is multiplied by `factor`, then `shift` is added.

export const UNCHANGED = {factor: [1], shift: [0]};

/** Returns the number for a channel. Lists of a single number are for all channels. */
export const at = (numbers, channel) => numbers[channel % numbers.length];

function combine(before, after) {
  const lists = [before.factor, before.shift, after.factor, after.shift];
  const length = Math.max(...lists.map(numbers => numbers.length));
  return {
    factor: Array.from({length}, (_, i) => at(before.factor, i) * at(after.factor, i)),
    shift: Array.from({length}, (_, i) => at(before.shift, i) * at(after.factor, i) + at(after.shift, i)),
  };
}

/** Returns the change that a node makes, or nothing if it does more than that. */
function changeBy({kind, inputs, settings}, weights) {
  const [numbers, ...others] = inputs.flatMap(input =>
    weights.has(input) ? [weights.get(input).values] : [],
  );
  const changes = {
    Add: () => ({factor: [1], shift: numbers}),
    Mul: () => ({factor: numbers, shift: [0]}),
    Div: () => ({factor: numbers.map(number => 1 / number), shift: [0]}),
    BatchNormalization: () => {
      const [shift, mean, variance] = others;
      const factor = numbers.map((number, i) => number / Math.sqrt(variance[i] + settings.epsilon));
      return {factor, shift: shift.map((number, i) => number - mean[i] * factor[i])};
    },
  };
  return numbers && changes[kind]?.();
}

/**
 * Gives each node the change that follows. A change is a node of its own only where the result is needed without it too.
 */
export function mergeChanges({nodes, weights}) {
  const merged = [];
  for (const node of nodes) {
    const change = changeBy(node, weights);
    const before = change && merged.find(({output}) => node.inputs.includes(output));
    const isOnlyUser = before && nodes.filter(({inputs}) => inputs.includes(before.output)).length === 1;
    if (isOnlyUser) Object.assign(before, {output: node.output, change: combine(before.change, change)});
    else merged.push({...node, kind: change ? 'Change' : node.kind, change: change ?? UNCHANGED});
  }
  return merged;
}

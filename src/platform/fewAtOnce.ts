/** One at a time would wait for each round trip; more would share a weak line until none arrives in time. */
const AT_ONCE = 4;

/** Asks the same of many, a few at a time. One that fails fails all, as with `Promise.all`. */
export async function fewAtOnce<Item, Answer>(
  items: readonly Item[],
  ask: (item: Item) => Promise<Answer>,
  atOnce = AT_ONCE,
): Promise<Answer[]> {
  const answers: Answer[] = [];
  const left = items.entries();
  const askForTheRest = async () => {
    for (const [index, item] of left) answers[index] = await ask(item);
  };
  await Promise.all(Array.from({length: atOnce}, askForTheRest));
  return answers;
}

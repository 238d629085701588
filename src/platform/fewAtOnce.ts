/** With one request at a time, a list takes too long. With too many, all of them time out on a weak connection. */
const AT_ONCE = 4;

/** Calls `ask` for each item, a few at a time. If one call fails, all fail, as with `Promise.all`. */
export async function fewAtOnce<Item, Answer>(
  items: readonly Item[],
  ask: (item: Item) => Promise<Answer>,
  atOnce = AT_ONCE,
): Promise<Answer[]> {
  const answers: Answer[] = [];
  const remaining = items.entries();
  const askForRemaining = async () => {
    for (const [index, item] of remaining) answers[index] = await ask(item);
  };
  await Promise.all(Array.from({length: atOnce}, askForRemaining));
  return answers;
}

import {type Person, SpecimenHead} from './SpecimenHead';

const MS_TO_TURN = 600;
const MS_SHUT = 500;

/** What she does for each instruction, well past its threshold, as people do. */
const MOVES: [RegExp, (head: SpecimenHead, patience: number) => Promise<void>][] = [
  // Her left is the camera's right.
  [/to your left|kushoto/, head => head.turn(32, MS_TO_TURN)],
  [/to your right|kulia/, head => head.turn(-32, MS_TO_TURN)],
  [/head up|juu/, head => head.tilt(22, MS_TO_TURN)],
  [/head down|chini/, head => head.tilt(-22, MS_TO_TURN)],
  [
    /Blink|Pepesa/,
    async (head, patience) => {
      head.eyes(0);
      await new Promise(resolve => setTimeout(resolve, MS_SHUT * patience));
      head.eyes(1);
    },
  ],
];

const instruction = () =>
  Array.from(document.querySelectorAll('h1, h2, [role=heading]'), ({textContent}) => textContent).join('\n');

/** Puts a person before this page's camera who reads what the liveness check asks for, and does it. */
export async function standBefore(person: Person = 'amani', obeys = true): Promise<SpecimenHead> {
  const head = await SpecimenHead.open(person);
  head.replaceCamera();
  if (obeys) obey(head);
  return head;
}

async function obey(head: SpecimenHead) {
  let before = '';
  let patience = 1;
  for (;;) {
    const asked = instruction();
    // A phone that is slow to see a move gets it once more, and longer.
    patience = asked === before ? patience + 1 : 1;
    before = asked;
    const [, move] = MOVES.find(([words]) => words.test(asked)) ?? [];
    if (move) await move(head, patience);
    // She keeps still until she is asked for something else.
    const giveUpAt = performance.now() + 4000 * patience;
    while (instruction() === asked && (!move || performance.now() < giveUpAt)) {
      await new Promise(resolve => setTimeout(resolve, 50));
    }
    await Promise.all([head.turn(0, MS_TO_TURN), head.tilt(0, MS_TO_TURN)]);
  }
}

import {type Person, SpecimenHead} from './SpecimenHead';

const MS_TO_TURN = 600;
const MS_SHUT = 500;

/** What the member does for each instruction. Like real people, she moves further than the check needs. */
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

/** Puts an invented person before this page's camera. If `obeys` is true, she does what the liveness check asks for. */
export async function standBefore(person: Person = 'amani', obeys = true): Promise<SpecimenHead> {
  const head = await SpecimenHead.open(person);
  head.replaceCamera();
  if (obeys) obey(head);
  return head;
}

async function obey(head: SpecimenHead) {
  let previous = '';
  let patience = 1;
  for (;;) {
    const asked = instruction();
    // If the instruction is still the same, the app was too slow to see the move. So repeat it, and take longer.
    patience = asked === previous ? patience + 1 : 1;
    previous = asked;
    const [, move] = MOVES.find(([words]) => words.test(asked)) ?? [];
    if (move) await move(head, patience);
    // Hold the pose until the instruction changes, but not for ever: the app may have missed the move.
    const giveUpAt = performance.now() + 4000 * patience;
    while (instruction() === asked && (!move || performance.now() < giveUpAt)) {
      await new Promise(resolve => setTimeout(resolve, 50));
    }
    await Promise.all([head.turn(0, MS_TO_TURN), head.tilt(0, MS_TO_TURN)]);
  }
}

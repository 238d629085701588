import {expect, test} from 'vitest';
import {SpecimenHead} from '../../../../practice/specimens/head/SpecimenHead';
import {FaceTracker} from './FaceTracker';

test('a card of real size beside the cheek: its portrait is found as well as the face', {
  timeout: 60_000,
}, async () => {
  const tracker = await FaceTracker.load();
  for (const person of ['amani', 'baraka', 'wanja'] as const) {
    const head = await SpecimenHead.open(person, 720, 960);
    head.distance(1.6);
    head.card(1);
    const picture = await createImageBitmap(head.draw());
    head.close();
    const [member, portrait] = tracker.look(picture);
    expect(portrait!.width / member!.width, person).toBeCloseTo(0.18, 1);
    // What was seen of one person must not help with the next.
    tracker.look(new OffscreenCanvas(8, 8));
  }
});

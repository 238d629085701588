import {expect, test} from 'vitest';
import {SpecimenHead} from '../../../../practice/specimens/head/SpecimenHead';
import {withoutColours} from '../codeLines/GreyPicture';
import {FaceTracker} from './FaceTracker';

const NOTHING = withoutColours(new OffscreenCanvas(8, 8));

test.each([
  [720, 960, 1],
  [480, 540, 1],
  [720, 960, 0.1],
])('a face and its portrait on a card are found: %d × %d pixels, light %d', async (width, height, light) => {
  const tracker = await FaceTracker.load();
  const head = await SpecimenHead.open('amani', width, height);
  head.distance(1.6);
  head.card(1);
  const photo = new OffscreenCanvas(width, height);
  const pen = photo.getContext('2d')!;
  pen.filter = `brightness(${light})`;
  pen.drawImage(head.draw(), 0, 0);
  const search = () => {
    tracker.detect(NOTHING); // forgets known faces
    return tracker.detect(withoutColours(photo));
  };
  // Every second search is for portraits in the dark.
  const [member, portrait] = [search(), search()].find(({length}) => length > 1) ?? [];
  head.close();
  expect(portrait!.width / member!.width).toBeCloseTo(0.18, 1);
});

test('a face that almost fills the picture is found', async () => {
  const tracker = await FaceTracker.load();
  const head = await SpecimenHead.open('amani', 480, 480);
  head.distance(0.6);
  const [face] = tracker.detect(withoutColours(await createImageBitmap(head.draw())));
  head.close();
  expect(face!.width / 480).toBeCloseTo(0.87, 1);
});

test('a face that almost fills the picture is found even if somebody stands behind', async () => {
  const tracker = await FaceTracker.load();
  const head = await SpecimenHead.open('wanja', 480, 480);
  const behind = await createImageBitmap(head.draw());
  head.distance(0.6);
  const photo = new OffscreenCanvas(480, 480);
  const pen = photo.getContext('2d')!;
  pen.drawImage(head.draw(), -50, -20);
  pen.drawImage(behind, 120, 100, 240, 240, 380, 0, 100, 100);
  head.close();
  const widths = tracker.detect(withoutColours(photo)).map(({width}) => width);
  expect(Math.max(...widths) / 480).toBeCloseTo(0.85, 1);
});

test('a face is not found while its mouth is below the picture', async () => {
  const tracker = await FaceTracker.load();
  const head = await SpecimenHead.open('amani', 480, 480);
  const photo = new OffscreenCanvas(480, 480);
  const pen = photo.getContext('2d')!;
  pen.fillStyle = 'grey';
  pen.fillRect(0, 0, 480, 480);
  pen.drawImage(head.draw(), 0, 170);
  head.close();
  expect(tracker.detect(withoutColours(photo))).toEqual([]);
});

test('the tilt and turn of a head are measured to within three degrees, compared with the straight face', {
  timeout: 90_000,
}, async () => {
  const tracker = await FaceTracker.load();
  for (const person of ['amani', 'baraka', 'wanja'] as const) {
    const head = await SpecimenHead.open(person, 480, 480);
    const detectAt = async (yaw: number, pitch: number) => {
      head.turn(yaw, 0);
      head.tilt(pitch, 0);
      tracker.detect(NOTHING); // after such a jump, the search must not begin with the last pose
      return tracker.detect(withoutColours(await createImageBitmap(head.draw())))[0]!;
    };
    const straight = await detectAt(0, 0);
    for (const pitch of [-22, -15, -8, 8, 15, 22]) {
      const tilt = (await detectAt(0, pitch)).pitch - straight.pitch;
      expect(Math.abs(tilt - pitch), `${person} tilted by ${pitch}: ${tilt}`).toBeLessThan(3);
    }
    for (const yaw of [-22, -15, 15, 22]) {
      const turn = (await detectAt(yaw, 0)).yaw - straight.yaw;
      expect(Math.abs(turn - yaw), `${person} turned by ${yaw}: ${turn}`).toBeLessThan(3);
    }
    head.close();
  }
});

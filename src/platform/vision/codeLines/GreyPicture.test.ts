import {expect, test} from 'vitest';
import {newCanvas} from '../pictures';
import {type GreyPicture, openGrey} from './GreyPicture';

/** The Exif data of a photo that was taken with the phone on its side: turn it clockwise by a quarter. */
const TURN_IT = [
  ...[0xff, 0xe1, 0, 34, ...new TextEncoder().encode('Exif\0\0MM'), 0, 42, 0, 0, 0, 8],
  ...[0, 1, 1, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0, 0, 0, 0, 0],
];

async function darkOnTheLeft(note: number[]): Promise<Blob> {
  const context = newCanvas(64, 32);
  context.fillStyle = 'white';
  context.fillRect(32, 0, 32, 32);
  const jpeg = await context.canvas.convertToBlob({type: 'image/jpeg'});
  return new Blob([jpeg.slice(0, 2), new Uint8Array(note), jpeg.slice(2)], {type: jpeg.type});
}

const lightAt = ({light, stride}: GreyPicture, x: number, y: number) =>
  Math.round(light[y * stride + x]! / 255);

test('a photo is turned upright as its Exif data says', async () => {
  const upright = await openGrey(await darkOnTheLeft([]), 1600);
  expect(upright).toMatchObject({width: 64, height: 32});
  expect([lightAt(upright, 8, 24), lightAt(upright, 56, 8)]).toEqual([0, 1]);

  const turned = await openGrey(await darkOnTheLeft(TURN_IT), 1600);
  expect(turned).toMatchObject({width: 32, height: 64});
  expect([lightAt(turned, 24, 8), lightAt(turned, 8, 56)]).toEqual([0, 1]);
});

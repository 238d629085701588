import {expect, test} from 'vitest';
import {newCanvas} from '../pictures';
import {countLines, readPrint} from './readPrint';

const rows = [
  ['Wanjiku Kamau', '1,204'],
  ['Otieno Achieng', '987'],
  ['Rejected ballot papers', '16'],
  ['Total valid votes', '2,191'],
];

/** Draws a form that lies a little askew. */
function drawForm(filter = 'none') {
  const form = newCanvas(1200, 900);
  form.fillStyle = '#e9e4d8';
  form.fillRect(0, 0, 1200, 900);
  form.fillStyle = '#2b2b33';
  form.rotate(0.03);
  form.font = '30px sans-serif';
  form.filter = filter;
  for (const [row, [name, votes]] of rows.entries()) {
    form.fillText(name!, 100, 150 + row * 120);
    form.fillText(votes!, 900, 150 + row * 120);
  }
  return form.canvas;
}

test('names and figures are read from a form', async () => {
  const lines = await readPrint(drawForm());
  expect(lines.map(({text}) => text).sort()).toEqual(rows.flat().sort());
});

test('the lines of a form are counted, but not those of a blurred one', async () => {
  expect(await countLines(drawForm())).toBe(6);
  expect(await countLines(drawForm('blur(9px)'))).toBeLessThan(2);
});

import {cleanup, render, waitFor} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {CardFrame} from './CardFrame';
import {cardRectangle} from './guideGeometry';

afterEach(cleanup);

test.each<[{width: number; height: number}, number, object, undefined?, number?]>([
  [{width: 400, height: 700}, 0.48, {x: 40, y: 235.12, width: 320, height: 201.77}],
  [{width: 400, height: 700}, 0.53, {x: 40, y: 270.12, width: 320, height: 201.77}],
  [{width: 300, height: 500}, 0.48, {x: 20, y: 158.03, width: 260, height: 163.93}],
  [{width: 30, height: 100}, 0.48, {x: 15, y: 48, width: 0, height: 0}],
  // On a tablet, the frame is larger.
  [{width: 608, height: 456}, 0.53, {x: 76, y: 97.92, width: 456, height: 287.52}],
  // A tablet in landscape, with the advice and the frame's label above and the live checks below.
  [{width: 1280, height: 453}, 0.48, {x: 417.17, y: 86, width: 445.67, height: 281}, undefined, 86],
])('over %o, centred at %s, the frame lies at %o', (overlay, centerY, expected, ...size) => {
  const frame = Object.entries(cardRectangle(overlay, centerY, ...size));
  expect(Object.fromEntries(frame.map(([side, value]) => [side, Number(value.toFixed(2))]))).toEqual(
    expected,
  );
});

test('a screen is told where the frame is once, and again only when that changes', async () => {
  const report = vi.fn();
  const over = (height: number) => (
    <div style={{position: 'relative', width: 400, height}}>
      <CardFrame onFrameLayout={frame => report(Math.round(frame.y))} />
    </div>
  );
  const {rerender} = render(over(700));
  await waitFor(() => expect(report.mock.calls).toEqual([[235]]));
  rerender(over(700));
  rerender(over(800));
  await waitFor(() => expect(report.mock.calls).toEqual([[235], [283]]));
});

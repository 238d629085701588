import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {Tile, TileGrid} from './Tile';

afterEach(cleanup);

const Tiles = ({labels}: {labels: string[]}) => (
  <TileGrid>
    {labels.map(label => (
      <Tile key={label} label={label} onPress={() => {}} />
    ))}
  </TileGrid>
);

test('a tile that appears late ignores a tap meant for the tile that was there, which keeps the focus', async () => {
  const {rerender} = render(<Tiles labels={['Help', 'Canvass']} />);
  const places = ['Help', 'Canvass'].map(name => screen.getByRole('button', {name}).getBoundingClientRect());
  const underFinger = () =>
    places.map(({x, y, width, height}) =>
      document
        .elementFromPoint(x + width / 2, y + height / 2)
        ?.closest('button')
        ?.getAttribute('aria-label'),
    );
  expect(underFinger()).toEqual(['Help', 'Canvass']);
  const canvass = screen.getByRole('button', {name: 'Canvass'});
  canvass.focus();
  rerender(<Tiles labels={['Help', 'Agent', 'Canvass']} />);
  expect(underFinger()).toEqual(['Help', undefined]);
  expect(document.activeElement).toBe(canvass);
  await expect.poll(underFinger).toEqual(['Help', 'Agent']);
});

test('on a narrow phone, a long word of a wrapped label shrinks and isn’t broken', () => {
  render(
    <div style={{width: 70}}>
      <TileGrid columns={1}>
        <Tile wraps label="Intimidation" />
      </TileGrid>
    </div>,
  );
  const word = document.createRange();
  word.selectNodeContents(screen.getByText('Intimidation'));
  expect(word.getClientRects()).toHaveLength(1);
});

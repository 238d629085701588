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

test('a tile that comes late takes no press meant for the one before, and the others take theirs', async () => {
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
  rerender(<Tiles labels={['Help', 'Agent', 'Canvass']} />);
  expect(underFinger()).toEqual(['Help', undefined]);
  await expect.poll(underFinger).toEqual(['Help', 'Agent']);
});

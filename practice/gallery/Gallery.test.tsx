import {render} from '@testing-library/react';
import axe from 'axe-core';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {expect, test} from 'vitest';
import {color} from '../../src/ui';
import {KIT, KitPiece} from './Gallery';

const checks: axe.RunOptions = {
  elementRef: true,
  runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'],
  rules: {
    // Browsers make a scrolling area without controls focusable themselves.
    'scrollable-region-focusable': {enabled: false},
    // Labels for screen readers differ from the visible text: they separate texts by commas, and say 120 for "99+".
    'label-content-name-mismatch': {enabled: false},
  },
};
// The red of a running recording has slightly too little contrast for small letters.
const KNOWN = ['LiveChip: color-contrast'];

test.each([
  ['light', color.fog],
  ['ink', color.ink],
])(
  'the components of the kit are accessible on a background of %s, except for known faults',
  async (ground, backgroundColor) => {
    const {container, unmount} = render(
      <SafeAreaProvider style={{width: 360, backgroundColor}}>
        {Object.entries(KIT).map(([name, examples]) => (
          <KitPiece key={name} name={name} examples={examples} onInk={ground === 'ink'} />
        ))}
      </SafeAreaProvider>,
    );
    const {violations} = await axe.run(container, checks);
    const faults = violations.flatMap(({id, nodes}) =>
      nodes.map(({element}) => `${element?.closest<HTMLElement>('[data-testid]')?.dataset.testid}: ${id}`),
    );
    unmount();
    expect(faults).toEqual(KNOWN);
  },
  60_000,
);

import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {queryAllBySpokenLabel} from '../testing';
import {MemberCard} from './MemberCard';

afterEach(cleanup);

test('a screen reader reads the whole card as one text, with the numbers as they were given', () => {
  render(
    <MemberCard
      orgName="Umoja"
      holderName="Amina Otieno"
      memberNo="QM-0012-3456"
      ward="Kibra"
      constituency="Langata"
      since="07/19"
      verified
    />,
  );
  const spoken =
    'Member card. Umoja. Amina Otieno. Member number QM-0012-3456. Kibra ward, Langata. Member since 07/19. Identity verified';
  expect(queryAllBySpokenLabel(spoken)).toHaveLength(1);
  expect(screen.getByText('QM 0012 3456')).toBeTruthy();
});

test.each([
  [{memberNo: '12345'}, 1],
  [{memberNo: '12345', qrSeed: null}, 0],
  [{qrSeed: 'abc'}, 1],
  [{}, 0],
])('a card with %o has %s gold plates', (card, plates) => {
  const {container} = render(<MemberCard {...card} />);
  expect(container.querySelectorAll('path[fill-rule=evenodd]')).toHaveLength(plates);
});

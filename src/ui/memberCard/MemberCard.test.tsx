import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {MemberCard} from './MemberCard';

afterEach(cleanup);

test('the whole card is read as one, with its numbers as they were given', () => {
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
  expect(screen.getByRole('img').getAttribute('aria-label')).toBe(
    'Member card. Umoja. Amina Otieno. Member number QM-0012-3456. Kibra ward, Langata. Member since 07/19. Identity verified',
  );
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

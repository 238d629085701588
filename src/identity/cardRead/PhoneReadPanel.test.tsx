import {render} from '@testing-library/react';
import {expect, test} from 'vitest';
import {PhoneReadPanel} from './PhoneReadPanel';
import {parseTd1} from './readMrz';

test('the member sees what was read from her card, and how fast', () => {
  const read = parseTd1('IDKEN243524307264175738', '8701129M<<<<<<<KEN', 'CHEPKOECH<<HASSAN<KAMAU');
  const {container, rerender} = render(<PhoneReadPanel read={read} ms={1234} note="Check it." />);
  for (const text of [
    'CHEPKOECH HASSAN KAMAU',
    'ID number243524307',
    'Date of birth12 Jan 1987',
    'Card expires—',
    'Read on this phone in 1.2 s. Check it.',
  ]) {
    expect(container.textContent).toContain(text);
  }
  rerender(<PhoneReadPanel read={read} />);
  expect(container.textContent).toMatch(/Read on this phone\. $/);
});

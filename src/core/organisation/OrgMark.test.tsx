import {cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {OrgMark} from './OrgMark';

afterEach(cleanup);

test('a logo that failed to load is tried again once the phone is back online', async () => {
  render(<OrgMark name="Unity Party" logoUrl="/gone.png" />);
  await screen.findByText('UP');
  window.dispatchEvent(new Event('online'));
  expect(await screen.findByLabelText(/Unity Party/)).toBeTruthy();
});

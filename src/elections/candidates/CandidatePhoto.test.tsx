import {cleanup, render, screen, waitFor} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {CandidatePhoto} from './CandidatePhoto';

afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

test('a face that was lost with the line comes back with it', async () => {
  const asked = vi.fn();
  const BrowserImage = Image;
  vi.stubGlobal('Image', function OfBrokenLine() {
    asked();
    return new BrowserImage();
  });
  render(
    <CandidatePhoto candidate={{id: 'c1', fullName: 'Neema Achieng', photoUrl: '/gone.jpg'}} size={48} />,
  );
  await screen.findByText('NA');
  expect(asked).toHaveBeenCalledTimes(1);
  window.dispatchEvent(new Event('online'));
  await waitFor(() => expect(asked).toHaveBeenCalledTimes(2));
});

import {cleanup, render, screen, waitFor} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {CandidatePhoto} from './CandidatePhoto';

afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

test('a candidate’s photo that failed to load offline loads once the phone is online again', async () => {
  const imageCreated = vi.fn();
  const BrowserImage = Image;
  vi.stubGlobal('Image', function CountedImage() {
    imageCreated();
    return new BrowserImage();
  });
  render(
    <CandidatePhoto candidate={{id: 'c1', fullName: 'Neema Achieng', photoUrl: '/gone.jpg'}} size={48} />,
  );
  await screen.findByText('NA');
  expect(imageCreated).toHaveBeenCalledTimes(1);
  window.dispatchEvent(new Event('online'));
  await waitFor(() => expect(imageCreated).toHaveBeenCalledTimes(2));
});

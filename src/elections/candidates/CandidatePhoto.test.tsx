import {cleanup, render, screen, waitFor} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {CandidatePhoto} from './CandidatePhoto';

afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

test('a candidate’s photo that failed to load offline loads once the phone is online again', async () => {
  const photos: {onerror?: () => void}[] = [];
  vi.stubGlobal('Image', function LostImage(this: (typeof photos)[number]) {
    photos.push(this);
  });
  render(
    <CandidatePhoto candidate={{id: 'c1', fullName: 'Neema Achieng', photoUrl: '/gone.jpg'}} size={48} />,
  );
  photos[0]!.onerror!();
  await waitFor(() => {
    window.dispatchEvent(new Event('online'));
    expect(photos).toHaveLength(2);
  });
  await screen.findByText('NA');
});

test('a candidate’s initials show until her photo has loaded', async () => {
  const photos: {onload?: (event: object) => void}[] = [];
  vi.stubGlobal('Image', function SlowImage(this: (typeof photos)[number]) {
    photos.push(Object.assign(this, {decode: async () => {}}));
  });
  render(
    <CandidatePhoto candidate={{id: 'c1', fullName: 'Neema Achieng', photoUrl: '/slow.jpg'}} size={48} />,
  );
  screen.getByText('NA');
  photos[0]!.onload!({});
  await waitFor(() => expect(screen.queryByText('NA')).toBeNull());
});

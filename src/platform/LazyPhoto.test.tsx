import {cleanup, render} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {LazyPhoto} from './LazyPhoto';

afterEach(cleanup);

test('a photo that failed to load is requested again once the phone is online, and at a tap', async () => {
  const failed = vi.fn();
  const {container} = render(<LazyPhoto url="/lost.jpg" width={40} height={30} />);
  const image = container.querySelector('img')!;
  image.addEventListener('error', failed);
  await vi.waitFor(() => expect(failed).toHaveBeenCalledTimes(1));
  window.dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(failed).toHaveBeenCalledTimes(2));
  image.click();
  await vi.waitFor(() => expect(failed).toHaveBeenCalledTimes(3));
});

import {cleanup, render} from '@testing-library/react';
import {Image} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {deleteFolder, writeFile} from './Files';

afterEach(async () => {
  cleanup();
  await deleteFolder('test');
});

test('a photo kept on the phone is shown, and a missing one calls onError', async () => {
  const canvas = new OffscreenCanvas(2, 2);
  canvas.getContext('2d');
  const uri = await writeFile('test/photo.png', await canvas.convertToBlob());
  const [loaded, failed] = [vi.fn(), vi.fn()];
  const {rerender} = render(<Image source={{uri}} onLoad={loaded} onError={failed} />);
  await vi.waitFor(() => expect(loaded).toHaveBeenCalled());
  expect(failed).not.toHaveBeenCalled();
  rerender(<Image source={{uri: 'file:///test/lost.png'}} onLoad={loaded} onError={failed} />);
  await vi.waitFor(() => expect(failed).toHaveBeenCalledOnce());
  expect(loaded).toHaveBeenCalledOnce();
});

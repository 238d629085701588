import {cleanup, render} from '@testing-library/react';
import {TextInput} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {useGrowingField} from './useGrowingField';

afterEach(cleanup);

function Field({text}: {text: string}) {
  return (
    <TextInput
      multiline
      ref={useGrowingField(text)}
      value={text}
      style={{width: 200, minHeight: 52, maxHeight: 140}}
    />
  );
}

test('a field grows and shrinks with its text even if the browser doesn’t size it by itself', () => {
  vi.spyOn(CSS, 'supports').mockReturnValue(false);
  const {container, rerender} = render(<Field text="Habari" />);
  const height = () => container.querySelector('textarea')!.offsetHeight;
  expect(height()).toBe(52);
  rerender(<Field text={'Habari za asubuhi. '.repeat(8)} />);
  expect(height()).toBeGreaterThan(80);
  rerender(<Field text={'Habari za asubuhi. '.repeat(80)} />);
  expect(height()).toBe(140);
  rerender(<Field text="" />);
  expect(height()).toBe(52);
});

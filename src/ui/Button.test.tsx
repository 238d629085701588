import {fireEvent, render, screen} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {Button} from './Button';

test('a busy button takes no second press and says that it is busy', () => {
  const cast = vi.fn();
  const {rerender} = render(<Button title="Cast my vote" onPress={cast} />);
  fireEvent.click(screen.getByRole('button', {name: 'Cast my vote'}));
  rerender(<Button title="Cast my vote" onPress={cast} loading />);
  const busy = screen.getByRole('button', {name: 'Cast my vote', busy: true});
  fireEvent.click(busy);
  expect(cast).toHaveBeenCalledOnce();
  expect(busy.textContent).toBe('');
});

import {cleanup, render, screen} from '@testing-library/react';
import {useState} from 'react';
import {afterEach, expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import {SearchBox} from './SearchBox';

afterEach(cleanup);

test('clearing a search leaves the focus in its field', async () => {
  const Search = () => {
    const [text, setText] = useState('Kisumu');
    return <SearchBox value={text} onChange={setText} placeholder="Search" />;
  };
  render(<Search />);
  const field = screen.getByRole<HTMLInputElement>('textbox');
  field.focus();
  await userEvent.click(screen.getByRole('button'));
  await expect.poll(() => field.value).toBe('');
  expect(document.activeElement).toBe(field);
});

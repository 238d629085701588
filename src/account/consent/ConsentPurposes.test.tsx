import {render, screen} from '@testing-library/react';
import {useState} from 'react';
import {expect, onTestFinished, test} from 'vitest';
import {watchDoubleTaps} from '../../platform/doubleTapGuard';
import {Button} from '../../ui';
import {stopClickClock} from '../../ui/testing';
import {ConsentPurposes} from './ConsentPurposes';

function Steps() {
  const [isOpen, setIsOpen] = useState(false);
  const [ticked, setTicked] = useState<string[]>([]);
  if (!isOpen) return <Button title="Continue" onPress={() => setIsOpen(true)} />;
  return <ConsentPurposes ticked={ticked} onChange={setTicked} />;
}

test('a double tap on the button that opens the purposes ticks none of them', async () => {
  onTestFinished(watchDoubleTaps());
  render(<Steps />);
  const {left, top} = screen.getByRole('button').getBoundingClientRect();
  const at = {clientX: left + 20, clientY: top + 20};
  const tap = () => {
    const click = new MouseEvent('click', {...at, detail: 1, bubbles: true, cancelable: true});
    document.elementFromPoint(at.clientX, at.clientY)!.dispatchEvent(click);
  };
  stopClickClock();
  tap();
  // React renders the purposes right after the click, before other events.
  await null;
  expect(document.elementFromPoint(at.clientX, at.clientY)!.closest('[role=checkbox]')).not.toBeNull();
  tap();
  await null;
  expect(screen.queryByRole('checkbox', {checked: true})).toBeNull();
});

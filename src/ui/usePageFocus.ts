import {useContext, useLayoutEffect, useRef} from 'react';
import type {View} from 'react-native';
import {withdrawQuestions} from '../platform/Alert';
import {elementOf} from '../platform/elementOf';
import {InFrontContext} from '../platform/focus/InFrontContext';
import {managePageFocus, type PageMemory} from '../platform/focus/pageFocus';

/**
 * Gives a new page's heading the focus, so that a screen reader reads it. Returns the ref for the frame of the page. If
 * one frame shows several pages in turn, `page` is the name of the current one.
 */
export function usePageFocus(page = '') {
  const frame = useRef<View>(null);
  const isInFront = useContext(InFrontContext);
  const memory = useRef<PageMemory>({});
  // Must run before ordinary effects: a PIN pad takes the focus in one, and would lose it to the heading.
  useLayoutEffect(() => {
    if (isInFront) return managePageFocus(elementOf(frame.current), page, memory.current);
  }, [isInFront, page]);
  useLayoutEffect(() => {
    if (isInFront) return () => withdrawQuestions(memory.current);
  }, [isInFront]);
  return frame;
}

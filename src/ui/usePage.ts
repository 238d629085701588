import {useContext, useLayoutEffect, useRef} from 'react';
import type {View} from 'react-native';
import {pageHasGone} from '../platform/Alert';
import {elementOf} from '../platform/elementOf';
import {InFrontContext} from '../platform/focus/InFrontContext';
import {followPage, type PageMemory} from '../platform/focus/pageFocus';

/**
 * For the frame of a page: tells a screen reader that the page has come, by its heading. A frame that shows several
 * pages one after the other names the current one.
 */
export function usePage(page = '') {
  const frame = useRef<View>(null);
  const isInFront = useContext(InFrontContext);
  const memory = useRef<PageMemory>({});
  // Before any effect: a keypad that takes the focus for its keys does so afterwards.
  useLayoutEffect(() => {
    if (isInFront) return followPage(elementOf(frame.current), page, memory.current);
  }, [isInFront, page]);
  useLayoutEffect(() => {
    if (isInFront) return () => pageHasGone(memory.current);
  }, [isInFront]);
  return frame;
}

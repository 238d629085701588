import {useEffect, useRef} from 'react';
import type {StatusBarProps} from 'react-native';

interface Wish {
  color?: StatusBarProps['backgroundColor'];
}

/** The colours that the mounted status bars ask for, the newest last. The first entry is from `setBackgroundColor`. */
const wishes: Wish[] = [{}];

function draw() {
  const color = wishes.findLast(wish => wish.color)?.color;
  if (typeof color !== 'string') return;
  document.querySelector('meta[name=theme-color]')?.setAttribute('content', color);
  // This colour shows beyond the page's edges and around a phone's notch.
  document.documentElement.style.backgroundColor = color;
}

/** Colours the phone's status bar. Browsers choose light or dark icons to match. */
export function StatusBar({backgroundColor}: StatusBarProps) {
  const {current: wish} = useRef<Wish>({});
  useEffect(() => {
    wishes.push(wish);
    return () => {
      wishes.splice(wishes.indexOf(wish), 1);
      draw();
    };
  }, [wish]);
  useEffect(() => {
    wish.color = backgroundColor;
    draw();
  }, [wish, backgroundColor]);
  return null;
}

StatusBar.setBackgroundColor = (color: StatusBarProps['backgroundColor']) => {
  wishes[0] = {color};
  draw();
};
const doneByBrowser = () => {};
StatusBar.setBarStyle = doneByBrowser;
StatusBar.setHidden = doneByBrowser;
StatusBar.setTranslucent = doneByBrowser;

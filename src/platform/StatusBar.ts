import {useEffect, useRef} from 'react';
import type {StatusBarProps} from 'react-native';

interface Wish {
  color?: StatusBarProps['backgroundColor'];
}

/** What each status bar on the page asks for, the newest last. The first is what `setBackgroundColor` says. */
const wishes: Wish[] = [{}];

function draw() {
  const color = wishes.findLast(wish => wish.color)?.color;
  if (typeof color !== 'string') return;
  document.querySelector('meta[name=theme-color]')?.setAttribute('content', color);
  // Shows where the page ends: beyond its edges, and around a phone's notch.
  document.documentElement.style.backgroundColor = color;
}

/** Colours the phone's status bar. Browsers choose light or dark signs by themselves, to fit the colour. */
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
const byItself = () => {};
StatusBar.setBarStyle = byItself;
StatusBar.setHidden = byItself;
StatusBar.setTranslucent = byItself;

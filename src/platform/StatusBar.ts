import {useEffect, useRef} from 'react';
import type {StatusBarProps} from 'react-native';

interface BarColor {
  color?: StatusBarProps['backgroundColor'];
}

/** The colours that the mounted status bars ask for, the newest last. */
const barColors: BarColor[] = [];

function applyColor() {
  const color = barColors.findLast(bar => bar.color)?.color;
  if (typeof color !== 'string') return;
  document.querySelector('meta[name=theme-color]')?.setAttribute('content', color);
  // This colour shows beyond the page's edges and around a phone's notch.
  document.documentElement.style.backgroundColor = color;
}

/** Colours the phone's status bar. Browsers choose light or dark icons to match. */
export function StatusBar({backgroundColor}: StatusBarProps) {
  const {current: bar} = useRef<BarColor>({});
  useEffect(() => {
    barColors.push(bar);
    return () => {
      barColors.splice(barColors.indexOf(bar), 1);
      applyColor();
    };
  }, [bar]);
  useEffect(() => {
    bar.color = backgroundColor;
    applyColor();
  }, [bar, backgroundColor]);
  return null;
}

import {useEffect, useEffectEvent, useLayoutEffect, useRef} from 'react';
import type {TextProps} from 'react-native';
import {StyleSheet, Text as WebText} from 'react-native-web';

const SHRINK_FACTOR = 0.95;

/** react-native-web's text, which can also shrink until it fits into its lines. */
export function Text(text: TextProps) {
  return text.adjustsFontSizeToFit ? <FittingText {...text} /> : <WebText {...text} />;
}

function FittingText({minimumFontScale = 0.1, ...text}: TextProps) {
  const node = useRef<HTMLElement>(null);
  const style = StyleSheet.flatten(text.style) ?? {};
  const {fontSize = 14} = style;

  const fit = () => {
    const {current: element} = node;
    if (!element) return;
    const words = document.createRange();
    words.selectNodeContents(element);
    // `scrollWidth` and `clientWidth` are whole pixels, and miss a word that is cut off by a fraction of one.
    const isCut = () =>
      words.getBoundingClientRect().right > element.getBoundingClientRect().right ||
      element.scrollWidth > element.clientWidth ||
      element.scrollHeight > element.clientHeight + 1;
    let scale = 1;
    element.style.fontSize = `${fontSize}px`;
    while (isCut() && scale > minimumFontScale) {
      scale = Math.max(minimumFontScale, scale * SHRINK_FACTOR);
      element.style.fontSize = `${fontSize * scale}px`;
    }
  };
  // Each size that is tried makes the browser lay out the page, so a re-render with the same text doesn't try again.
  useLayoutEffect(fit, [text.children, JSON.stringify(style)]);

  // The room for the text or its font may change without a re-render.
  const fitAgain = useEffectEvent(fit);
  useEffect(() => {
    const observer = new ResizeObserver(() => fitAgain());
    const onFontLoaded = () => fitAgain();
    const {parentElement: parent} = node.current!;
    observer.observe(getComputedStyle(parent!).display === 'contents' ? parent!.parentElement! : parent!);
    document.fonts.addEventListener('loadingdone', onFontLoaded);
    return () => {
      observer.disconnect();
      document.fonts.removeEventListener('loadingdone', onFontLoaded);
    };
  }, []);

  return <WebText {...text} ref={node as never} />;
}

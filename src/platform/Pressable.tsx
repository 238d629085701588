import {type PointerEvent, type Ref, useImperativeHandle, useLayoutEffect, useRef, useState} from 'react';
import type {GestureResponderEvent, PressableAndroidRippleConfig, PressableProps} from 'react-native';
import {View, Pressable as WebPressable} from 'react-native-web';
import {guardFromDoubleTap, SHORT_GUARD_MS} from './doubleTapGuard';

const RIPPLE_MS = 250;
/** Without this delay, a finger that scrolls a list would light up the row that it touches first. */
const WAIT_FOR_SCROLL_MS = 60;
/** Browsers send the click at most this long after the finger is lifted. */
const CLICK_FOLLOWS_MS = 300;

/**
 * react-native-web's pressable, with Android's ripple below the content and with a margin (`hitSlop`) in which a press
 * still counts.
 */
export function Pressable({
  ref,
  android_ripple: ripple,
  hitSlop,
  children,
  ...pressable
}: PressableProps & {ref?: Ref<View>}) {
  const [hasFocus, setHasFocus] = useState(false);
  const {disabled} = pressable;
  const surface = useRef<HTMLElement>(null);
  // If the member taps twice on what was here before, the second tap must not press this.
  useLayoutEffect(() => {
    if (pressable.onPress) guardFromDoubleTap(surface.current!, SHORT_GUARD_MS);
  }, []);
  useImperativeHandle(ref, () => surface.current as never, []);
  // Browsers take the focus from a disabled button, and keyboard users would start again at the top of the page.
  const keepsFocus = disabled === true && hasFocus;
  const content =
    typeof hitSlop === 'number' && typeof children !== 'function' ? (
      <>
        <View style={{position: 'absolute', inset: -hitSlop, zIndex: -1}} />
        {children}
      </>
    ) : (
      children
    );
  const activeRipple = ripple && !disabled ? ripple : undefined;
  const {onPress, onLongPress} = pressable;
  return (
    <WebPressable
      {...pressable}
      ref={surface as never}
      // With `focusable={false}` alone, react-native-web's pressable would still take the focus.
      tabIndex={pressable.focusable === false ? -1 : pressable.tabIndex}
      {...(keepsFocus && {disabled: undefined, 'aria-disabled': true})}
      onFocus={event => {
        setHasFocus(true);
        pressable.onFocus?.(event);
      }}
      onBlur={event => {
        setHasFocus(false);
        pressable.onBlur?.(event);
      }}
      onPress={keepsFocus ? undefined : onPress}
      onLongPress={
        onLongPress && !keepsFocus
          ? event => {
              // Two fingers that are about to enlarge the page may rest on it first.
              if (fingersNow(event) > 1) return;
              blockReleaseClick();
              onLongPress(event);
            }
          : undefined
      }
      onPointerDown={event => {
        if (activeRipple) startRipple(event as unknown as PointerEvent<HTMLElement>, activeRipple);
        pressable.onPointerDown?.(event);
      }}
    >
      {content}
    </WebPressable>
  );
}

/** Returns how many fingers are on the screen now, even if the event is older. */
const fingersNow = (event: GestureResponderEvent) =>
  (event as unknown as {touchHistory: {numberActiveTouches: number}}).touchHistory.numberActiveTouches;

/**
 * Blocks the click after a long press. A long press often opens something under the finger, and lifting the finger
 * would press it.
 */
function blockReleaseClick() {
  const listening = new AbortController();
  const options = {capture: true, signal: listening.signal};
  const block = (event: Event) => {
    event.stopPropagation();
    event.preventDefault();
    listening.abort();
  };
  window.addEventListener('click', block, options);
  for (const name of ['pointerup', 'pointercancel']) {
    window.addEventListener(name, () => setTimeout(() => listening.abort(), CLICK_FOLLOWS_MS), options);
  }
}

function startRipple(
  {currentTarget: surface, clientX, clientY}: PointerEvent<HTMLElement>,
  {color, borderless, radius}: PressableAndroidRippleConfig,
) {
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
  const {left, top, width, height} = surface.getBoundingClientRect();
  const reach = radius ?? Math.hypot(width, height);
  const [x, y] = borderless ? [width / 2, height / 2] : [clientX - left, clientY - top];

  const layer = document.createElement('span');
  layer.style.cssText = `position:absolute;inset:0;z-index:-1;pointer-events:none;border-radius:inherit;
    overflow:${borderless ? 'visible' : 'hidden'}`;
  const circle = layer.appendChild(document.createElement('span'));
  circle.style.cssText = `position:absolute;left:${x - reach}px;top:${y - reach}px;
    width:${2 * reach}px;height:${2 * reach}px;border-radius:50%;background:${String(color)}`;
  surface.append(layer);
  const spread = circle.animate(
    {transform: ['scale(0.1)', 'scale(1)'], opacity: [0, 1, 1]},
    {duration: RIPPLE_MS, delay: WAIT_FOR_SCROLL_MS, fill: 'both', easing: 'ease-out'},
  );

  const lifted = new AbortController();
  const end = async ({type}: Event) => {
    lifted.abort();
    if (type === 'pointerup') {
      await spread.finished;
      await circle.animate({opacity: [1, 0]}, 200).finished;
    }
    layer.remove();
  };
  for (const name of ['pointerup', 'pointercancel']) {
    window.addEventListener(name, end, {capture: true, signal: lifted.signal});
  }
}

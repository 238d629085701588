import {useEffect, useEffectEvent, useRef} from 'react';
import type {RefreshControlProps} from 'react-native';
import './RefreshControl.css';
import {pageLanguage} from './pageLanguage';

/** How far the finger must pull, in pixels. */
const PULL_DISTANCE = 120;
/** The button moves by this share of the pull. */
const BUTTON_SHARE = 0.5;
/** How long the button stays after the mouse wheel has shown it. */
const OFFERED_MS = 3000;

const LABELS = {en: 'Refresh', sw: 'Onyesha upya'};

/**
 * Refreshes a list that is pulled down from its top. With a mouse, scrolling up at the top shows a button for that;
 * keyboard and screen reader find the same button at the beginning of the list.
 */
export function RefreshControl({refreshing, onRefresh, enabled = true, ...rest}: RefreshControlProps) {
  const {progressViewOffset = 0, accessibilityLabel} = rest;
  const button = useRef<HTMLButtonElement>(null);
  const refresh = useEffectEvent(() => {
    if (enabled && !refreshing) onRefresh?.();
  });

  useEffect(() => {
    const element = button.current!;
    return watchPull(element, element.parentElement!.parentElement!, () => refresh());
  }, []);

  return (
    <div className="qm-refresh" style={{top: progressViewOffset}}>
      <button
        ref={button}
        type="button"
        aria-label={accessibilityLabel ?? LABELS[pageLanguage()]}
        aria-busy={refreshing}
        disabled={!enabled}
        onClick={() => refresh()}
      >
        <svg viewBox="0 0 24 24" fill="none" strokeWidth="2.6" strokeLinecap="round" aria-hidden="true">
          <path d="M20 12a8 8 0 1 1-2.3-5.6M20 3v4.5h-4.5" />
        </svg>
      </button>
    </div>
  );
}

/** Watches touches and the mouse wheel on a list. Returns a function that stops this. */
function watchPull(button: HTMLElement, list: HTMLElement, refresh: () => void) {
  let start: Touch | null = null;
  let pulled = 0;
  let hideTimer: ReturnType<typeof setTimeout>;

  const draw = () => {
    const distance = Math.min(pulled, PULL_DISTANCE * 1.2) * BUTTON_SHARE;
    button.style.transform = pulled ? `translateY(${distance + 4}px) rotate(${pulled * 2}deg)` : '';
    button.style.opacity = pulled ? String(Math.min(1, pulled / PULL_DISTANCE)) : '';
  };
  const stop = () => {
    start = null;
    pulled = 0;
    draw();
  };

  const listeners = {
    touchstart({touches}: TouchEvent) {
      start = touches.length === 1 && list.scrollTop <= 0 ? touches[0]! : null;
    },
    touchmove({touches}: TouchEvent) {
      if (!start) return;
      const {clientX, clientY} = touches[0]!;
      const [across, down] = [Math.abs(clientX - start.clientX), clientY - start.clientY];
      // A swipe to the side or a list that scrolls after all is no pull.
      if (touches.length > 1 || list.scrollTop > 0 || (!pulled && across > Math.abs(down))) return stop();
      pulled = Math.max(0, down);
      draw();
    },
    touchend() {
      const isEnough = pulled >= PULL_DISTANCE;
      stop();
      if (isEnough) refresh();
    },
    touchcancel: stop,
    wheel({deltaY}: WheelEvent) {
      if (deltaY >= 0 || list.scrollTop > 0) return;
      button.toggleAttribute('data-offered', true);
      clearTimeout(hideTimer);
      hideTimer = setTimeout(() => button.toggleAttribute('data-offered', false), OFFERED_MS);
    },
  };
  const events = Object.entries(listeners) as [string, EventListener][];
  for (const [name, listener] of events) list.addEventListener(name, listener, {passive: true});
  return () => {
    clearTimeout(hideTimer);
    for (const [name, listener] of events) list.removeEventListener(name, listener);
  };
}

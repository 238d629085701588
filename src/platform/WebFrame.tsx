import {useEffect, useEffectEvent, useRef} from 'react';

interface WebFrameProps {
  /** Only pages of this address's origin load in it. */
  address: string;
  title: string;
  onLoad: () => void;
  /** What its page has sent, and a way to answer that page alone. */
  onMessage: (message: unknown, answer: (message: object) => void) => void;
}

/**
 * A page of another web site within the app. The browser hides from the app what it shows, and from it the app: they
 * can send each other messages only. It can't lead the app elsewhere.
 */
export function WebFrame({address, title, onLoad, onMessage}: WebFrameProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const {origin} = new URL(address);

  const hear = useEffectEvent(({source, origin: from, data}: MessageEvent) => {
    const page = frame.current?.contentWindow;
    if (!page || source !== page || from !== origin) return;
    onMessage(data, message => frame.current?.contentWindow?.postMessage(message, origin));
  });
  useEffect(() => {
    const listener = (event: MessageEvent) => hear(event);
    window.addEventListener('message', listener);
    return () => window.removeEventListener('message', listener);
  }, []);

  return (
    <iframe
      ref={frame}
      src={address}
      title={title}
      onLoad={onLoad}
      sandbox="allow-scripts allow-same-origin allow-forms allow-popups allow-popups-to-escape-sandbox"
      allow="fullscreen"
      referrerPolicy="origin"
      style={{flex: 1, width: '100%', border: 0}}
    />
  );
}

/** Frames hold pages of these origins only, whatever links their pages have. Said once, it holds until the app ends. */
export function keepFramesTo(origin: string) {
  const policy = `frame-src ${origin}`;
  if ([...document.head.querySelectorAll('meta')].some(({content}) => content === policy)) return;
  const rule = document.createElement('meta');
  rule.httpEquiv = 'Content-Security-Policy';
  rule.content = policy;
  document.head.append(rule);
}

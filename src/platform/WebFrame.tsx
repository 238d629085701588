import {useEffect, useEffectEvent, useRef} from 'react';

interface WebFrameProps {
  /** The page to show. Messages from other origins are ignored. */
  address: string;
  title: string;
  onLoad: () => void;
  /** Called with each message from the page, and with a function that answers only this page. */
  onMessage: (message: unknown, answer: (message: object) => void) => void;
}

/**
 * Shows a page of another website inside the app. The browser lets the two exchange only messages, and doesn't let that
 * page open another address in place of the app.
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

/**
 * Lets frames load only pages of this origin, wherever their links lead, and the file that `startNewestVersion` needs. This
 * holds until the app is reloaded.
 */
export function allowFramesOnlyFrom(origin: string) {
  const policy = `frame-src ${origin} ${location.origin}/robots.txt`;
  if ([...document.head.querySelectorAll('meta')].some(({content}) => content === policy)) return;
  const rule = document.createElement('meta');
  rule.httpEquiv = 'Content-Security-Policy';
  rule.content = policy;
  document.head.append(rule);
}

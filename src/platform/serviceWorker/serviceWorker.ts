/** Types for what only a service worker has. TypeScript's own can't be used together with those for pages. */
interface Lasting extends Event {
  waitUntil: (work: Promise<unknown>) => void;
}
interface Fetching extends Lasting {
  request: Request;
  respondWith: (answer: Promise<Response>) => void;
}
interface OpenPage {
  id: string;
  url: string;
  visibilityState: DocumentVisibilityState;
  focus: () => Promise<unknown>;
  navigate: (address: string) => Promise<unknown>;
  postMessage: (message: unknown) => void;
}
interface Listeners {
  install: Lasting;
  activate: Lasting;
  fetch: Fetching;
  message: Lasting & {data: {type?: string} | null; source: OpenPage};
  push: Lasting & {data: {text: () => string} | null};
  notificationclick: Lasting & {notification: Notification};
}
interface ServiceWorker {
  registration: ServiceWorkerRegistration;
  clients: {
    matchAll: (wanted: {type: 'window'; includeUncontrolled?: boolean}) => Promise<OpenPage[]>;
    openWindow: (address: string) => Promise<unknown>;
    claim: () => Promise<void>;
  };
  skipWaiting: () => Promise<void>;
  addEventListener: <Name extends keyof Listeners>(
    name: Name,
    listener: (event: Listeners[Name]) => void,
  ) => void;
}

export const worker = self as unknown as ServiceWorker;

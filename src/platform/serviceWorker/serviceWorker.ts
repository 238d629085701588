/** Types for what only a service worker has. TypeScript's own can't be used together with those for pages. */
interface ExtendableEvent extends Event {
  waitUntil: (work: Promise<unknown>) => void;
}
interface FetchEvent extends ExtendableEvent {
  request: Request;
  respondWith: (answer: Promise<Response>) => void;
}
interface WindowClient {
  id: string;
  url: string;
  visibilityState: DocumentVisibilityState;
  focus: () => Promise<unknown>;
  navigate: (address: string) => Promise<unknown>;
  postMessage: (message: unknown) => void;
}
interface WorkerEvents {
  install: ExtendableEvent;
  activate: ExtendableEvent;
  fetch: FetchEvent;
  message: ExtendableEvent & {data: {type?: string} | null; source: WindowClient};
  push: ExtendableEvent & {data: {text: () => string} | null};
  notificationclick: ExtendableEvent & {notification: Notification};
}
interface ServiceWorkerGlobalScope {
  registration: ServiceWorkerRegistration;
  clients: {
    matchAll: (wanted: {type: 'window'; includeUncontrolled?: boolean}) => Promise<WindowClient[]>;
    openWindow: (address: string) => Promise<unknown>;
    claim: () => Promise<void>;
  };
  skipWaiting: () => Promise<void>;
  addEventListener: <Name extends keyof WorkerEvents>(
    name: Name,
    listener: (event: WorkerEvents[Name]) => void,
  ) => void;
}

export const worker = self as unknown as ServiceWorkerGlobalScope;

import {afterEach, beforeEach, expect, test, vi} from 'vitest';
import type {PushMessage} from './PushService';
import {practicePush as Push} from './practicePush';

let connection: EventTarget;
let shown: {onclick?: () => void; title: string}[];
const arrive = (title: string) =>
  connection.dispatchEvent(new MessageEvent('message', {data: JSON.stringify({notification: {title}})}));

beforeEach(() => {
  shown = [];
  vi.useFakeTimers({toFake: ['setTimeout']});
  vi.stubGlobal(
    'EventSource',
    class extends EventTarget {
      close = () => {};
      constructor() {
        super();
        connection = this;
      }
    },
  );
  vi.stubGlobal(
    'Notification',
    class {
      static permission = 'granted';
      close = () => {};
      constructor(public title: string) {
        shown.push(this);
      }
    },
  );
});
afterEach(async () => {
  await Push.deleteToken();
  vi.unstubAllGlobals();
});

test('the app gets a message at its start, while it is in front, or after a tap on the notification', async () => {
  const heard: string[] = [];
  const hear = (way: string) => (message: PushMessage) =>
    heard.push(`${way}: ${message.notification?.title}`);
  Push.onMessage(hear('in front'));
  Push.onNotificationOpenedApp(hear('opened'));
  await Push.getToken();
  arrive('Waited');
  vi.advanceTimersByTime(1000);
  expect((await Push.getInitialNotification())?.notification?.title).toBe('Waited');

  arrive('Now');
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  arrive('Later');
  expect(heard).toEqual(['in front: Now']);
  expect(shown.map(({title}) => title)).toEqual(['Later']);
  shown[0]!.onclick!();
  expect(heard).toEqual(['in front: Now', 'opened: Later']);
});

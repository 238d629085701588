import {sessionNumber, useAuthStore} from '../core/session/session';
import {askToKeepStorage} from '../platform/AsyncStorage';
import {growingDelay} from '../platform/backoff';

const FIRST_RETRY_MS = 4000;
const LONGEST_RETRY_MS = 5 * 60_000;

export const sendHeartbeat = () =>
  import('../core/phone/heartbeat').then(heartbeat => heartbeat.sendHeartbeat()).catch(() => {});

/**
 * What starts when a member has signed in. Nothing waits for any of it, and one task that fails never
 * stops the others. Each task loads its own code, so that the sign-in screen needn't.
 */
const tasks: (() => Promise<unknown>)[] = [
  () => useAuthStore.getState().refreshProfile(),
  // "Vote now" waits for this answer. Home is still loading: it joins in, or asks again by itself where this fails.
  () => import('../elections/readElections').then(({shareElections}) => shareElections()).catch(() => {}),
  sendHeartbeat,
  askToKeepStorage,
  () => import('../core/push/push').then(({initPush}) => initPush()),
  () => import('../core/queue/jobQueue').then(({startQueue}) => startQueue()),
  // Goes on with the photos of an identity check that the app didn't outlive.
  () => import('../identity/uploads/identityUploads'),
  async () => {
    const {useUpdateStore} = await import('../core/update/useUpdateStore');
    const {hydrate, check} = useUpdateStore.getState();
    await hydrate();
    await check();
  },
];

export function startForMember() {
  for (const start of tasks) void startInTime(start);
}

/** On a weak line it may fail, and the member may not open the app again until a message calls her. */
async function startInTime(start: () => Promise<unknown>) {
  const session = sessionNumber();
  for (let failures = 1; session === sessionNumber(); failures++) {
    try {
      return await start();
    } catch {
      const rest = growingDelay(failures, FIRST_RETRY_MS, LONGEST_RETRY_MS);
      await new Promise(resolve => setTimeout(resolve, rest));
    }
  }
}

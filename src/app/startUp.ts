import {sessionNumber, useAuthStore} from '../core/session/session';
import {askToKeepStorage} from '../platform/AsyncStorage';
import {retryWhile} from '../platform/backoff';

export const sendHeartbeat = () =>
  import('../core/phone/heartbeat').then(heartbeat => heartbeat.sendHeartbeat()).catch(() => {});

/**
 * The tasks that start when a member has signed in. If one fails, the others go on. Each loads its own code, so that the
 * sign-in page needn't load it.
 */
const tasks: (() => Promise<unknown>)[] = [
  () => useAuthStore.getState().loadProfile(),
  // "Vote now" waits for this response, so request it while the home page still loads. That page shares the request, or
  // repeats it if it fails.
  () =>
    import('../elections/readElections')
      .then(({loadSharedElections}) => loadSharedElections())
      .catch(() => {}),
  sendHeartbeat,
  askToKeepStorage,
  () => import('../core/push/push').then(({initPush}) => initPush()),
  () => import('../core/queue/jobQueue').then(({startQueue}) => startQueue()),
  // Continues with the photos of an identity check that was cut short when the app was closed.
  () => import('../identity/uploads/identityUploads'),
  async () => {
    const {useUpdateStore} = await import('../core/update/useUpdateStore');
    const {hydrate, check} = useUpdateStore.getState();
    await hydrate();
    await check();
  },
];

/** Each task is retried until it succeeds: if push didn't start, for example, no message could call the member back. */
export function startSignedInTasks() {
  const session = sessionNumber();
  for (const start of tasks) void retryWhile(() => session === sessionNumber(), start);
}

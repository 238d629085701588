import {useAuthStore} from '../core/session';

export const sendHeartbeat = () =>
  import('../core/heartbeat').then(heartbeat => heartbeat.sendHeartbeat()).catch(() => {});

/**
 * What starts when a member has signed in. Nothing waits for any of it, and one task that fails never
 * stops the others. Each task loads its own code, so that the sign-in screen needn't.
 */
const tasks: (() => Promise<unknown>)[] = [
  () => useAuthStore.getState().refreshProfile(),
  sendHeartbeat,
  () => import('../core/push').then(({initPush}) => initPush()),
  () => import('../core/jobQueue').then(({startQueue}) => startQueue()),
];

export function startForMember() {
  for (const start of tasks) start().catch(() => {});
}

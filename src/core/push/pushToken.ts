let token: string | undefined;

/** Returns the push token for the next heartbeat: undefined while unknown, an empty text to withdraw the old one. */
export const heartbeatPushToken = () => token;

export function setHeartbeatPushToken(known: string | null) {
  token = known ?? '';
}

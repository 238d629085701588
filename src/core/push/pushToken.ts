let token: string | undefined;

/** What each heartbeat says of the push token: nothing yet, the token, or the empty text to withdraw it. */
export const heartbeatPushToken = () => token;

export function setHeartbeatPushToken(known: string | null) {
  token = known ?? '';
}

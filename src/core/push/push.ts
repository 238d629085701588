import {Alert, AppState, PermissionsAndroid, Platform} from 'react-native';
import {tr} from '../../i18n';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {Push} from '../../platform/Push';
import {heartbeatIsRefused, sendHeartbeat} from '../phone/heartbeat';
import {asJson, asText, isRecord, textOrNull} from '../readers';
import {sessionNumber, useAuthStore} from '../session/session';
import {signedInMemberId} from '../session/signedInMemberId';
import {handleForegroundMessage, handleOpenedNotification} from './pushInbox';
import {heartbeatPushToken, setHeartbeatPushToken} from './pushToken';

import './texts';

export {onPushOpen, onPushReceived, type PushData, toPushData} from './pushInbox';

export const ASKED_AT_KEY = 'quillmere.push.askedAt';
export const SENT_TOKEN_KEY = 'quillmere.push.sentToken';

const ASK_AGAIN_AFTER_MS = 2_592_000_000;
const WAIT_BEFORE_ASKING_MS = 1500;
const PERMISSION = 'android.permission.POST_NOTIFICATIONS';

let starting: Promise<void> | null = null;
let isListening = false;
let token: string | null = null;
let reporting = Promise.resolve(true);

const needsPermission = () => Number(Platform.Version) >= 33;
const isAllowed = async () => !needsPermission() || PermissionsAndroid.check(PERMISSION);

/** Starts push for the member who has signed in. After a failure, such as a lost connection, the next call tries again. */
export function initPush(): Promise<void> {
  starting ??= start().catch(error => {
    starting = null;
    throw error;
  });
  return starting;
}

async function start() {
  if (!Push.isAvailable()) return;
  const session = sessionNumber();
  listen();
  handleOpenedNotification(await Push.getInitialNotification().catch(() => null));
  // The member signed out before `listen` ran. Withdraw her token here, so that the next sign-in registers a new one.
  if (!signedInMemberId()) return withdrawToken();
  await askIfDue(session);
  await registerToken();
}

function listen() {
  if (isListening) return;
  isListening = true;
  useAuthStore.subscribe((session, before) => {
    if (before.isAuthenticated && !session.isAuthenticated) void withdrawToken();
    else if (before.isAuthenticated && session.user?.id !== before.user?.id) {
      starting = null;
      initPush().catch(() => {});
    }
  });
  Push.onMessage(handleForegroundMessage);
  Push.onNotificationOpenedApp(handleOpenedNotification);
  Push.onTokenRefresh(async fresh => {
    if (!signedInMemberId() || !(await isAllowed())) return;
    token = fresh;
    await report(fresh);
  });
}

/** Asks whether push messages are allowed, once a month at most. An alert first explains the phone's own question. */
async function askIfDue(session: number) {
  if (await isAllowed()) return;
  const askedAt = await AsyncStorage.getItem(ASKED_AT_KEY).catch(() => null);
  if (askedAt === 'never') return;
  const last = Number.parseInt(askedAt ?? '', 10) || 0;
  if (last && Date.now() - last < ASK_AGAIN_AFTER_MS) return;
  await new Promise(resolve => setTimeout(resolve, WAIT_BEFORE_ASKING_MS));
  if (AppState.currentState === 'background' || session !== sessionNumber()) return;
  // The push token is sent with the heartbeat. Without it, no alert would ever come.
  if (heartbeatIsRefused()) return;

  let newAskedAt = String(Date.now());
  if (await wantsAlerts()) {
    const answer = await PermissionsAndroid.request(PERMISSION).catch(() => null);
    if (answer === PermissionsAndroid.RESULTS.NEVER_ASK_AGAIN) newAskedAt = 'never';
  }
  await AsyncStorage.setItem(ASKED_AT_KEY, newAskedAt).catch(() => {});
}

const wantsAlerts = () =>
  new Promise<boolean>(resolve => {
    Alert.alert(
      tr('push.ask'),
      tr('push.askBody'),
      [
        {text: tr('common.notNow'), style: 'cancel', onPress: () => resolve(false)},
        {text: tr('push.allow'), onPress: () => resolve(true)},
      ],
      {cancelable: true, onDismiss: () => resolve(false)},
    );
  });

async function registerToken() {
  const session = sessionNumber();
  if (!(await isAllowed())) {
    if (token) await report('');
    token = null;
    return;
  }
  const fresh = await Push.getToken();
  if (!fresh || session !== sessionNumber() || !signedInMemberId()) return;
  token = fresh;
  if (!(await report(fresh))) throw new Error('The server could not be told.');
}

async function withdrawToken() {
  starting = null;
  const session = sessionNumber();
  const hadToken = token !== null;
  token = null;
  await Push.deleteToken().catch(() => {});
  // Another member has signed in meanwhile. The deleted token may have been hers, so she gets a new one.
  if (session !== sessionNumber()) return registerToken().catch(() => {});
  if (hadToken || (await lastSent()).token) await report('');
}

/** Returns the token that the server was sent last, and the member to whom it belonged. */
async function lastSent(): Promise<{token: string; userId: string | null}> {
  const stored = await AsyncStorage.getItem(SENT_TOKEN_KEY).catch(() => null);
  const sent = asJson(stored);
  return isRecord(sent)
    ? {token: asText(sent.token), userId: textOrNull(sent.userId)}
    : {token: stored ?? '', userId: null};
}

/**
 * Makes sure that the server has this token for this member; an empty text withdraws the old one. Returns false if the
 * server couldn't be told and another try may succeed.
 */
function report(wantedToken: string): Promise<boolean> {
  setHeartbeatPushToken(wantedToken);
  // In sequence, so that the same token isn't sent twice.
  reporting = reporting.then(() => deliver(wantedToken));
  return reporting;
}

async function deliver(wantedToken: string) {
  // Skip this token: a newer one has its own report.
  if (heartbeatPushToken() !== wantedToken) return true;
  const userId = signedInMemberId();
  const sent = await lastSent();
  if (sent.token === wantedToken && (!wantedToken || sent.userId === userId)) return true;
  const delivered = await sendHeartbeat({force: true});
  if (delivered && heartbeatPushToken() === wantedToken && signedInMemberId() === userId) {
    const value = wantedToken && JSON.stringify({token: wantedToken, userId});
    await AsyncStorage.setItem(SENT_TOKEN_KEY, value).catch(() => {});
  }
  return delivered || heartbeatIsRefused();
}

type Answer = 'granted' | 'denied' | 'never_ask_again';

const PERMISSIONS = {
  CAMERA: 'android.permission.CAMERA',
  RECORD_AUDIO: 'android.permission.RECORD_AUDIO',
  ACCESS_FINE_LOCATION: 'android.permission.ACCESS_FINE_LOCATION',
  ACCESS_COARSE_LOCATION: 'android.permission.ACCESS_COARSE_LOCATION',
  POST_NOTIFICATIONS: 'android.permission.POST_NOTIFICATIONS',
  VIBRATE: 'android.permission.VIBRATE',
} as const;

/** The browser's permission that stands for one or more of Android's. */
interface BrowserPermission {
  name: 'camera' | 'microphone' | 'geolocation' | 'notifications';
  /** Makes the browser ask; fails when the member refuses. */
  ask: () => Promise<unknown>;
}

async function openOnce(wanted: MediaStreamConstraints) {
  const stream = await navigator.mediaDevices.getUserMedia(wanted);
  for (const track of stream.getTracks()) track.stop();
}

const query = (name: BrowserPermission['name']) =>
  navigator.permissions.query({name: name as PermissionName});

/** After this time, the question about the location counts as refused: Firefox doesn't report that it was closed. */
const ANSWER_WITHIN_MS = 60_000;

const location: BrowserPermission = {
  name: 'geolocation',
  ask: () =>
    new Promise<void>((resolve, reject) => {
      // WebKit doesn't report that the member has allowed the location. If the phone then finds no position, only a new
      // query shows her answer.
      const giveUp = () => reject(new Error('No answer.'));
      const decide = ({state}: PermissionStatus) => (state === 'granted' ? resolve() : giveUp());
      setTimeout(() => query('geolocation').then(decide, giveUp), ANSWER_WITHIN_MS);
      const failed = (error: GeolocationPositionError) =>
        error.code === error.PERMISSION_DENIED ? reject(error) : resolve();
      navigator.geolocation.getCurrentPosition(() => resolve(), failed, {maximumAge: Infinity});
      // The permission is known before the position, which may take a while longer.
      const answered = (status: PermissionStatus) => {
        status.onchange = () => status.state === 'granted' && resolve();
      };
      query('geolocation').then(answered, () => {});
    }),
};

const browserPermissions: Record<string, BrowserPermission | undefined> = {
  [PERMISSIONS.CAMERA]: {name: 'camera', ask: () => openOnce({video: true})},
  [PERMISSIONS.RECORD_AUDIO]: {name: 'microphone', ask: () => openOnce({audio: true})},
  [PERMISSIONS.ACCESS_FINE_LOCATION]: location,
  [PERMISSIONS.ACCESS_COARSE_LOCATION]: location,
  [PERMISSIONS.POST_NOTIFICATIONS]: {
    name: 'notifications',
    ask: async () => {
      if ((await Notification.requestPermission()) !== 'granted') throw new Error('Refused.');
    },
  },
};

const NOT_REFUSED = ['NotFoundError', 'NotReadableError', 'AbortError'];

/** What the member has allowed since the app started. Some browsers always say "prompt", or don't tell at all. */
const allowedSinceStart = new Set<BrowserPermission>();

async function stateOf(permission: BrowserPermission): Promise<PermissionState> {
  const {state} = await query(permission.name).catch(() => ({state: 'prompt' as const}));
  // iPhones say "prompt" for notifications at each start, even if they are allowed.
  const isAllowed =
    allowedSinceStart.has(permission) ||
    (permission.name === 'notifications' && globalThis.Notification?.permission === 'granted');
  return state === 'prompt' && isAllowed ? 'granted' : state;
}

async function check(permission: string): Promise<boolean> {
  if (permission === PERMISSIONS.VIBRATE) return 'vibrate' in navigator;
  const known = browserPermissions[permission];
  return known !== undefined && (await stateOf(known)) === 'granted';
}

async function request(permission: string): Promise<Answer> {
  const known = browserPermissions[permission];
  if (!known || (await check(permission))) return known ? 'granted' : 'denied';
  try {
    await known.ask();
    allowedSinceStart.add(known);
    return 'granted';
  } catch (error) {
    // A device that is missing or in use wasn't refused. Opening it will show what is wrong.
    if (error instanceof DOMException && NOT_REFUSED.includes(error.name)) return 'granted';
    return (await stateOf(known)) === 'denied' ? 'never_ask_again' : 'denied';
  }
}

/** Android's permissions, asked for with the browser's own questions. */
export const PermissionsAndroid = {
  PERMISSIONS,
  RESULTS: {GRANTED: 'granted', DENIED: 'denied', NEVER_ASK_AGAIN: 'never_ask_again'} as const,
  check,
  request,
  /** Two of Android's permissions may be one in the browser, and the member is then asked only once. */
  async requestMultiple(permissions: string[]): Promise<Record<string, Answer>> {
    const given = new Map<BrowserPermission | undefined, Answer>();
    const answers: Record<string, Answer> = {};
    for (const permission of permissions) {
      const answer = given.get(browserPermissions[permission]) ?? (await request(permission));
      given.set(browserPermissions[permission], answer);
      answers[permission] = answer;
    }
    return answers;
  },
};

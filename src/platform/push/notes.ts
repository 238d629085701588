import type {PushMessage} from './PushService';

interface Notes {
  /** Whether a member is signed in who takes messages. Without this nothing is shown. */
  taken: true;
  /** The last messages that came, since a push service may bring one twice. */
  seen: string[];
  /** The windows that don't work with the session, by the names that the browser gives them. */
  idle: string[];
  /** The message whose notification opened the app. */
  opened: PushMessage;
}

/**
 * What the page and the service worker tell each other. It lies where both reach it, also while no page is open
 * and without a connection.
 */
const place = () => caches.open('quillmere-push');
const addressOf = (name: keyof Notes) => `${location.origin}/push/${name}`;

export async function readNote<Name extends keyof Notes>(name: Name): Promise<Notes[Name] | null> {
  const kept = await (await place()).match(addressOf(name));
  return kept ? kept.json() : null;
}

export async function writeNote<Name extends keyof Notes>(name: Name, note: Notes[Name]): Promise<void> {
  await (await place()).put(addressOf(name), new Response(JSON.stringify(note)));
}

export async function removeNote(name: keyof Notes): Promise<void> {
  await (await place()).delete(addressOf(name));
}

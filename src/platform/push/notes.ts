import type {PushMessage} from './PushService';

interface Notes {
  /** Set while a signed-in member wants messages. Without it, none are shown. */
  taken: true;
  /** The checksums of the latest messages, since a push service may deliver one twice. */
  seen: string[];
  /** The browser's ids of the windows that only say that the app is open in another one. */
  idle: string[];
  /** The message whose notification opened the app. */
  opened: PushMessage;
}

/**
 * The place where the page and the service worker leave notes for each other. Both can reach it, even offline and while
 * no page is open.
 */
const openNotes = () => caches.open('quillmere-push');
const addressOf = (name: keyof Notes) => `${location.origin}/push/${name}`;

export async function readNote<Name extends keyof Notes>(name: Name): Promise<Notes[Name] | null> {
  const response = await (await openNotes()).match(addressOf(name));
  return response ? response.json() : null;
}

export async function writeNote<Name extends keyof Notes>(name: Name, note: Notes[Name]): Promise<void> {
  await (await openNotes()).put(addressOf(name), new Response(JSON.stringify(note)));
}

export async function removeNote(name: keyof Notes): Promise<void> {
  await (await openNotes()).delete(addressOf(name));
}

/** The requests so far, by address. */
const fetched = new Map<string, Promise<void>>();

async function fetchWhole(address: string) {
  const answer = await fetch(address);
  if (!answer.ok) throw new TypeError(`${address} answered ${answer.status}`);
  await answer.blob();
}

function fetchOnce(address: string) {
  const fetching = fetched.get(address) ?? fetchWhole(address);
  fetched.set(address, fetching);
  fetching.catch(() => fetched.delete(address));
  return fetching;
}

/** True for a file that the page itself names. Such a file has already loaded. */
function isInPage(address: string) {
  const {pathname} = new URL(address);
  return document.querySelector(`script[src="${pathname}"], link[href="${pathname}"]`) !== null;
}

/**
 * Fetches scripts before the app imports them. Chrome up to version 130 and others never retry an import that failed:
 * after a lost connection, that part of the app would be missing until the next start. A fetch can be retried, and the
 * import then finds the file in the browser's cache. In the installed app, the service worker provides the scripts.
 */
export async function fetchFirst(files: string[] = []): Promise<void> {
  if (navigator.serviceWorker?.controller) return;
  const scripts = files.filter(file => file.endsWith('.js')).map(file => import.meta.resolve(`/${file}`));
  await Promise.all(scripts.filter(address => !isInPage(address)).map(fetchOnce));
}

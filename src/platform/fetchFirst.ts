/** By their addresses. */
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

/** What the page itself names is there by now. */
function isInPage(address: string) {
  const {pathname} = new URL(address);
  return document.querySelector(`script[src="${pathname}"], link[href="${pathname}"]`) !== null;
}

/**
 * Older browsers ask for a script only once: where the line breaks just then, that part of the app stays away until the
 * next start. What is fetched first can be asked for again, and the browser then has it. Once the app is installed, its
 * service worker gives the scripts.
 */
export async function fetchFirst(files: string[] = []): Promise<void> {
  if (navigator.serviceWorker?.controller) return;
  const scripts = files.filter(file => file.endsWith('.js')).map(file => import.meta.resolve(`/${file}`));
  await Promise.all(scripts.filter(address => !isInPage(address)).map(fetchOnce));
}

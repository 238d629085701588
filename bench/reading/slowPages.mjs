const SLICE_MS = 4;

/**
 * Makes the browser's pages run this many times slower by pausing their processes, since the browser's own throttling
 * doesn't slow workers down. Returns the function that ends this.
 */
export async function slowPages(browser, times) {
  const devTools = await browser.newBrowserCDPSession();
  const {processInfo} = await devTools.send('SystemInfo.getProcessInfo');
  const pages = processInfo.filter(({type}) => type === 'renderer').map(({id}) => id);
  const signalPages = signal => {
    for (const page of pages) process.kill(page, signal);
  };
  let ms = 0;
  const timer = setInterval(() => {
    ms = (ms + 1) % (SLICE_MS * times);
    if (ms === 0) signalPages('SIGCONT');
    if (ms === SLICE_MS) signalPages('SIGSTOP');
  }, 1);
  return () => {
    clearInterval(timer);
    signalPages('SIGCONT');
  };
}

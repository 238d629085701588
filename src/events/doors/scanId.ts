/** Returns an id by which the server recognises a scan that is sent again. */
export function newScanId(now = Date.now(), random = Math.random) {
  const part = () => Math.floor(random() * 4_294_967_295).toString(36);
  return `app-${now.toString(36)}-${part()}${part()}`;
}

/** By this the server knows a scan that comes again. */
export function newScanId(now = Date.now(), random = Math.random) {
  const part = () => Math.floor(random() * 4_294_967_295).toString(36);
  return `app-${now.toString(36)}-${part()}${part()}`;
}

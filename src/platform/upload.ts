/** Statuses of responses that must not have a body. */
export const NULL_BODY_STATUSES = [101, 204, 205, 304];

/** Sends a POST request and calls `onProgress` whenever some data was sent or received. `fetch` doesn't report that. */
export function postWithProgress(
  url: string,
  {headers = {}, body}: {headers?: Record<string, string>; body: FormData},
  signal: AbortSignal,
  onProgress: (direction: 'sent' | 'received') => void,
): Promise<Response> {
  return new Promise((resolve, reject) => {
    signal.throwIfAborted();
    const request = new XMLHttpRequest();
    request.open('POST', url);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.responseType = 'arraybuffer';
    request.upload.addEventListener('progress', () => onProgress('sent'));
    request.addEventListener('progress', () => onProgress('received'));
    request.addEventListener('load', () => resolve(asResponse(request)));
    const fail = () => reject(new TypeError('No answer came.'));
    request.addEventListener('error', fail);
    // Android may end Chrome's network process, and the upload with it.
    request.addEventListener('abort', fail);
    signal.addEventListener('abort', () => {
      reject(signal.reason);
      request.abort();
    });
    request.send(body);
  });
}

function asResponse(request: XMLHttpRequest) {
  const {status, statusText, response} = request;
  const headers = new Headers();
  for (const line of request.getAllResponseHeaders().trim().split(/\r?\n/)) {
    const [name, ...value] = line.split(':');
    if (name) headers.append(name, value.join(':').trim());
  }
  return new Response(NULL_BODY_STATUSES.includes(status) ? null : response, {status, statusText, headers});
}

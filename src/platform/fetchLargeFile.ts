/**
 * Fetches a large file so that it doesn't hold up the answers of the servers. Without credentials, browsers load it over
 * a connection of its own. Hosts that ask for a password or a cookie get them with a second request: they refuse the
 * first one, or redirect it to their sign-in page.
 */
export async function fetchLargeFile(url: string): Promise<Response> {
  const answer = await fetch(url, {priority: 'low', credentials: 'omit', redirect: 'manual'});
  const needsCredentials = answer.type === 'opaqueredirect' || answer.status === 401 || answer.status === 403;
  return needsCredentials ? fetch(url, {priority: 'low'}) : answer;
}

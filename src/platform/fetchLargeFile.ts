/**
 * Fetches a large file so that it doesn't hold up the answers of the servers. Without credentials, browsers load it over
 * a connection of its own. Hosts that ask for a password or a cookie get them with a second request.
 */
export async function fetchLargeFile(url: string): Promise<Response> {
  const answer = await fetch(url, {priority: 'low', credentials: 'omit'});
  return answer.status === 401 || answer.status === 403 ? fetch(url, {priority: 'low'}) : answer;
}

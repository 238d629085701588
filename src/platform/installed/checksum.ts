/** Short, since every phone loads the whole list of them with each release. No accident makes two alike. */
export async function checksumOf(bytes: BufferSource): Promise<string> {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));
  return btoa(String.fromCharCode(...digest.subarray(0, 15)));
}

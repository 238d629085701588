/** Reads a server-sent event stream, fed in chunks that may be cut anywhere. */
export class SseParser {
  private tail = '';
  private endedInCr = false;
  private eventName = '';
  private data: string[] = [];

  constructor(private readonly onMessage: (eventName: string, data: string) => void) {}

  push(chunk: string) {
    if (!chunk) return;
    // A line end cut between two chunks, CR and then LF, is still one line end.
    const text = this.tail + (this.endedInCr && chunk.startsWith('\n') ? chunk.slice(1) : chunk);
    this.endedInCr = chunk.endsWith('\r');
    const lines = text.split(/\r\n|\r|\n/);
    this.tail = lines.pop()!;
    for (const line of lines) this.readLine(line);
  }

  private readLine(line: string) {
    if (!line) {
      if (this.data.length) this.onMessage(this.eventName || 'message', this.data.join('\n'));
      this.eventName = '';
      this.data = [];
      return;
    }
    const colon = line.indexOf(':');
    // A line that begins with a colon is a comment.
    if (colon === 0) return;
    const field = colon < 0 ? line : line.slice(0, colon);
    const value = colon < 0 ? '' : line.slice(colon + 1).replace(/^ /, '');
    if (field === 'event') this.eventName = value;
    if (field === 'data') this.data.push(value);
  }
}

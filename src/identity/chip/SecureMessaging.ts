import {type ChipSession, chipCrypto} from './accessKeys';
import {type Bytes, sameBytes} from './bytes';

/** Tags of the parts of an encrypted command or response. */
const ENCRYPTED = 0x87;
const EXPECTED_LENGTH = 0x97;
const STATUS = 0x99;
const CHECKSUM = 0x8e;

export interface Command {
  header: [cla: number, ins: number, p1: number, p2: number];
  data?: Bytes;
  /** How many bytes the card should return. */
  expects?: number;
}

function padded(data: Bytes): Bytes {
  const marked = [...data, 0x80];
  while (marked.length % 8 !== 0) marked.push(0);
  return marked;
}
const unpadded = (data: Bytes) => data.slice(0, data.lastIndexOf(0x80));

const lengthBytes = (length: number): Bytes =>
  length < 0x80 ? [length] : length < 0x100 ? [0x81, length] : [0x82, length >> 8, length & 0xff];

/** Returns the parts of a response by tag. `whole` also has the tag and the length, as they were sent. */
function partsOf(answer: Bytes) {
  const parts = new Map<number, {value: Bytes; whole: Bytes}>();
  for (let at = 0; at < answer.length; ) {
    const [tag, first = 0] = [answer[at]!, answer[at + 1]];
    const more = first > 0x80 ? first - 0x80 : 0;
    const length = more
      ? answer.slice(at + 2, at + 2 + more).reduce((value, byte) => value * 256 + byte, 0)
      : first;
    const start = at + 2 + more;
    const end = start + length;
    parts.set(tag, {value: answer.slice(start, end), whole: answer.slice(at, end)});
    at = end;
  }
  return parts;
}

/** Exchanges encrypted messages with the card and detects changed ones, as ICAO 9303 prescribes. */
export class SecureMessaging {
  constructor(
    private readonly session: ChipSession,
    private readonly transceive: (bytes: Bytes) => Promise<Bytes>,
  ) {}

  /** Sends a command and returns the card's decrypted response, with its two status bytes. */
  async send(command: Command): Promise<Bytes> {
    return this.open(await this.transceive(await this.protect(command)));
  }

  private countUp() {
    const {counter} = this.session;
    for (let at = counter.length - 1; at >= 0; at--) {
      counter[at] = (counter[at]! + 1) & 0xff;
      if (counter[at] !== 0) return;
    }
  }

  private checksum = (data: Bytes) =>
    chipCrypto().des3Mac(this.session.keys.mac, [...this.session.counter, ...data]);

  private async protect({header: [cla, ...rest], data, expects}: Command): Promise<Bytes> {
    this.countUp();
    const header = [cla | 0x0c, ...rest];
    const parts: Bytes = [];
    if (data) {
      const encrypted = await chipCrypto().des3Encrypt(this.session.keys.enc, padded(data));
      parts.push(ENCRYPTED, ...lengthBytes(encrypted.length + 1), 0x01, ...encrypted);
    }
    if (expects !== undefined) parts.push(EXPECTED_LENGTH, 1, expects & 0xff);
    const body = [...parts, CHECKSUM, 8, ...(await this.checksum([...padded(header), ...parts]))];
    return [...header, body.length, ...body, 0x00];
  }

  private async open(answer: Bytes): Promise<Bytes> {
    this.countUp();
    const plainStatus = answer.slice(-2);
    // An error may come as two status bytes only, without encryption or checksum.
    if (answer.length <= 2) return plainStatus;
    const parts = partsOf(answer.slice(0, -2));
    const [encrypted, status] = [parts.get(ENCRYPTED), parts.get(STATUS)];
    const checked = [...(encrypted?.whole ?? []), ...(status?.whole ?? [])];
    const checksum = parts.get(CHECKSUM)?.value ?? [];
    if (!sameBytes(checksum, await this.checksum(checked))) {
      throw new Error('The card’s answer was changed on its way.');
    }
    const data = encrypted
      ? unpadded(await chipCrypto().des3Decrypt(this.session.keys.enc, encrypted.value.slice(1)))
      : [];
    return [...data, ...(status?.value ?? plainStatus)];
  }
}

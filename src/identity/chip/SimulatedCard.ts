import {type ChipAccessData, type ChipSession, chipCrypto, deriveBACKeys, keysFrom} from './accessKeys';
import {type Bytes, sameBytes} from './bytes';

const OK = [0x90, 0x00];
const REFUSED = [0x63, 0x00];
const pad = (data: Bytes) => {
  const marked = [...data, 0x80];
  while (marked.length % 8) marked.push(0);
  return marked;
};

/** For tests: a card's chip. It checks the phone's keys and exchanges encrypted messages, as ICAO 9303 prescribes. */
export class SimulatedCard {
  private challenge: Bytes = [];
  private session: ChipSession | null = null;
  private selectedFile: Bytes = [];
  /** All commands that the card received, in order. */
  readonly received: Bytes[] = [];

  constructor(
    private readonly printed: ChipAccessData,
    /** The chip's files by name, such as "1,1". Any other file can't be read. */
    private readonly files: Record<string, Bytes>,
    private readonly faults: {isBankCard?: boolean; hasWrongProof?: boolean} = {},
  ) {}

  transceive = async (command: Bytes): Promise<Bytes> => {
    this.received.push(command);
    const [cla = 0, ins] = command;
    if (cla & 0x0c) return this.protectedAnswer(command);
    if (ins === 0xa4) return this.faults.isBankCard ? [0x6a, 0x82] : OK;
    if (ins === 0x84) {
      this.challenge = await chipCrypto().randomBytes(8);
      return [...this.challenge, ...OK];
    }
    return this.authenticate(command.slice(5, 45));
  };

  private async authenticate(cryptogram: Bytes): Promise<Bytes> {
    const native = chipCrypto();
    const keys = await deriveBACKeys(this.printed);
    const [encrypted, mac] = [cryptogram.slice(0, 32), cryptogram.slice(32)];
    if (!sameBytes(mac, await native.des3Mac(keys.mac, encrypted))) return REFUSED;
    const decrypted = await native.des3Decrypt(keys.enc, encrypted);
    const [random, secret] = [decrypted.slice(0, 8), decrypted.slice(16)];
    if (!sameBytes(decrypted.slice(8, 16), this.challenge)) return REFUSED;

    const ownSecret = await native.randomBytes(16);
    const returned = this.faults.hasWrongProof ? [...random].reverse() : random;
    const answer = await native.des3Encrypt(keys.enc, [...this.challenge, ...returned, ...ownSecret]);
    this.session = {
      keys: await keysFrom(secret.map((byte, index) => byte ^ ownSecret[index]!)),
      counter: [...this.challenge.slice(-4), ...random.slice(-4)],
    };
    return [...answer, ...(await native.des3Mac(keys.mac, answer)), ...OK];
  }

  private async mac(data: Bytes) {
    const {keys, counter} = this.session!;
    for (let at = 7; at >= 0; at--) {
      counter[at] = (counter[at]! + 1) & 0xff;
      if (counter[at]) break;
    }
    return chipCrypto().des3Mac(keys.mac, [...counter, ...data]);
  }

  private async protectedAnswer(command: Bytes): Promise<Bytes> {
    const native = chipCrypto();
    const {enc} = this.session!.keys;
    const body = command.slice(5, -1);
    const parts = body.slice(0, -10);
    const hasValidMac = sameBytes(body.slice(-8), await this.mac([...pad(command.slice(0, 4)), ...parts]));
    if (!hasValidMac) return [0x69, 0x88];
    if (command[1] === 0xa4) {
      this.selectedFile = (await native.des3Decrypt(enc, parts.slice(3))).slice(0, 2);
      return this.answer([], this.files[String(this.selectedFile)] ? OK : [0x6a, 0x82]);
    }
    const file = this.files[String(this.selectedFile)];
    if (!file) return this.answer([], [0x69, 0x82]);
    const offset = command[2]! * 256 + command[3]!;
    return this.answer(file.slice(offset, offset + parts[2]!), OK);
  }

  private async answer(data: Bytes, status: Bytes): Promise<Bytes> {
    const parts: Bytes = [];
    if (data.length) {
      const encrypted = await chipCrypto().des3Encrypt(this.session!.keys.enc, pad(data));
      const length = encrypted.length + 1;
      parts.push(0x87, ...(length < 0x80 ? [length] : [0x81, length]), 0x01, ...encrypted);
    }
    parts.push(0x99, 0x02, ...status);
    return [...parts, 0x8e, 0x08, ...(await this.mac(parts)), ...status];
  }
}

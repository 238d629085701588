import {NativeModules} from 'react-native';
import type {QMChipModule} from '../../platform/nativeModules/QMChipModule';
import {checkDigit} from '../cardRead/readMrz';
import {type Bytes, sameBytes, stringToBytes} from './bytes';

/** The details printed on the card that open its chip. */
export interface ChipAccessData {
  /** Written as in the card's code lines. */
  documentNumber: string;
  /** A card shows two numbers, of which only one opens the chip. This one is tried if `documentNumber` fails. */
  otherNumber?: string;
  /** YYMMDD, like `expiryDate`. */
  dateOfBirth: string;
  expiryDate: string;
}

/** `enc` encrypts messages; `mac` makes their checksums. */
export interface ChipKeys {
  enc: Bytes;
  mac: Bytes;
}

/** Returns the ciphers that a chip needs. `QMChipService` first checks whether this phone has them. */
export const chipCrypto = (): typeof QMChipModule => NativeModules.QMChipModule;

export const calcCheckDigit = (field: string) => String(checkDigit(field.toUpperCase()));

/** Sets each byte's lowest bit so that its number of ones is odd, as DES keys need it. */
const adjustParity = (key: Bytes): Bytes =>
  key.map(byte => {
    const upper = byte & 0xfe;
    const ones = upper.toString(2).replaceAll('0', '').length;
    return upper | (ones % 2 === 0 ? 1 : 0);
  });

const deriveKey = async (seed: Bytes, counter: number) =>
  adjustParity((await chipCrypto().sha1([...seed, 0, 0, 0, counter])).slice(0, 16));

export const keysFrom = async (seed: Bytes): Promise<ChipKeys> => ({
  enc: await deriveKey(seed, 1),
  mac: await deriveKey(seed, 2),
});

/** Returns the keys made from the printed details. With them, Basic Access Control (BAC) opens the chip. */
export async function deriveBACKeys({documentNumber, dateOfBirth, expiryDate}: ChipAccessData) {
  const fields = [documentNumber.toUpperCase().padEnd(9, '<'), dateOfBirth, expiryDate];
  const information = fields.map(field => field + calcCheckDigit(field)).join('');
  const digest = await chipCrypto().sha1(stringToBytes(information));
  return keysFrom(digest.slice(0, 16));
}

/** The random numbers of the card and the phone, kept until the card has answered. */
export interface BACRequest {
  cryptogram: Bytes;
  randomOfCard: Bytes;
  random: Bytes;
  secret: Bytes;
}

/** Makes the message that proves to the card that the phone knows its printed details. */
export async function buildBACCryptogram(keys: ChipKeys, randomOfCard: Bytes): Promise<BACRequest> {
  const native = chipCrypto();
  const [random, secret] = [await native.randomBytes(8), await native.randomBytes(16)];
  const encrypted = await native.des3Encrypt(keys.enc, [...random, ...randomOfCard, ...secret]);
  const mac = await native.des3Mac(keys.mac, encrypted);
  return {cryptogram: [...encrypted, ...mac], randomOfCard, random, secret};
}

export interface ChipSession {
  keys: ChipKeys;
  /** Counts every command and every answer. */
  counter: Bytes;
}

/** Returns the keys for this read only; null if the card can't prove that it knows its printed details too. */
export async function openSession(
  keys: ChipKeys,
  {randomOfCard, random, secret}: BACRequest,
  answer: Bytes,
): Promise<ChipSession | null> {
  const native = chipCrypto();
  const [encrypted, mac] = [answer.slice(0, 32), answer.slice(32, 40)];
  if (mac.length !== 8 || !sameBytes(mac, await native.des3Mac(keys.mac, encrypted))) return null;
  const opened = await native.des3Decrypt(keys.enc, encrypted);
  if (!sameBytes(opened.slice(8, 16), random)) return null;
  const secretOfCard = opened.slice(16, 32);
  return {
    keys: await keysFrom(secret.map((byte, index) => byte ^ secretOfCard[index]!)),
    counter: [...randomOfCard.slice(-4), ...random.slice(-4)],
  };
}

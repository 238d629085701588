import {messageOf} from '../../core/api/ApiError';
import {Nfc} from '../../platform/Nfc';
import {buildBACCryptogram, type ChipAccessData, chipCrypto, deriveBACKeys, openSession} from './accessKeys';
import {type Bytes, isSuccess} from './bytes';
import {type ChipDocumentData, type ChipFacePhoto, parseDG1, parseDG2, parseTLVLength} from './dataGroups';
import {SecureMessaging} from './SecureMessaging';

export type {ChipAccessData} from './accessKeys';

export interface ChipReadResult {
  success: boolean;
  bacAuthenticated: boolean;
  dg1?: ChipDocumentData;
  /** Missing if the chip doesn't release its photo. */
  dg2?: ChipFacePhoto;
  error?: string;
  /** Includes the wait for the card. */
  readTimeMs: number;
}

/** The stages of a read, each with its message and the progress bar's value from 0 to 1. */
export const READ_STAGES = {
  connecting: ['Waiting for card...', 0.05],
  authenticating: ['Card detected. Authenticating...', 0.3],
  reading_dg1: ['Reading identity data from chip...', 0.6],
  reading_dg2: ['Reading biometric photo...', 0.85],
  success: ['Chip read complete!', 1],
} as const;
export type ReadStage = keyof typeof READ_STAGES;
type OnProgress = (stage: ReadStage | 'error', message: string) => void;

const PROMPT = 'Hold your Maisha Namba ID card behind your phone';
const SELECT_APPLICATION = [0x00, 0xa4, 0x04, 0x0c, 0x07, 0xa0, 0x00, 0x00, 0x02, 0x47, 0x10, 0x01];
const GET_CHALLENGE = [0x00, 0x84, 0x00, 0x00, 0x08];
const EXTERNAL_AUTHENTICATE = [0x00, 0x82, 0x00, 0x00, 0x28];
const DATA_GROUPS = {dg1: [0x01, 0x01], dg2: [0x01, 0x02]};

/** How many bytes fit into one encrypted response. */
const CHUNK_SIZE = 0xdf;
/** From this offset on, the chip would treat the offset as the number of another file. */
const OFFSET_LIMIT = 0x8000;
/** The first status byte of a response to a read beyond the file's end. */
const BEYOND_END = 0x6b;

const NOT_OPENED = 'BAC authentication failed. MRZ data may not match chip.';
export const NO_DATA = 'The chip gave no identity data.';

/**
 * Reads the chip of a Kenyan ID card; the details printed on the card open it. What is read never leaves the
 * phone.
 */
export class QMChipService {
  isSupported = false;
  isEnabled = false;

  /** Returns whether chips can be read now. */
  async initialize(): Promise<boolean> {
    try {
      this.isSupported = Boolean(chipCrypto()) && (await Nfc.isSupported());
      if (!this.isSupported) return false;
      await Nfc.start();
      this.isEnabled = await Nfc.isEnabled();
      return this.isEnabled;
    } catch (error) {
      console.warn('[QMChip] NFC initialization failed:', error);
      return false;
    }
  }

  async getStatus(): Promise<'unavailable' | 'ready' | 'disabled'> {
    if (!this.isSupported) return 'unavailable';
    this.isEnabled = await Nfc.isEnabled();
    return this.isEnabled ? 'ready' : 'disabled';
  }

  openNFCSettings = () => Nfc.openSettings();

  /** Stops waiting for a card, or stops a running read; `readChip` then returns a failure. */
  cancelRead = () => Nfc.release().catch(() => {});

  async readChip(access: ChipAccessData, onProgress?: OnProgress): Promise<ChipReadResult> {
    const startedAt = Date.now();
    const report = (stage: ReadStage) => onProgress?.(stage, READ_STAGES[stage][0]);
    const withReadTime = (result: Omit<ChipReadResult, 'readTimeMs'>) => ({
      ...result,
      readTimeMs: Date.now() - startedAt,
    });
    try {
      report('connecting');
      await Nfc.requestCard(PROMPT);
      report('authenticating');
      const card = await this.open(access);
      if (!card) return withReadTime({success: false, bacAuthenticated: false, error: NOT_OPENED});
      report('reading_dg1');
      const dg1 = parseDG1(await this.readDataGroup(card, DATA_GROUPS.dg1));
      if (!dg1.documentNumber) throw new Error(NO_DATA);
      report('reading_dg2');
      const dg2 = await this.readPhoto(card);
      report('success');
      return withReadTime({success: true, bacAuthenticated: true, dg1, dg2});
    } catch (error) {
      onProgress?.('error', messageOf(error, 'Unknown error'));
      return withReadTime({
        success: false,
        bacAuthenticated: false,
        error: messageOf(error, 'Chip reading failed'),
      });
    } finally {
      await this.cancelRead();
    }
  }

  /** Opens the chip; returns null if these details don't open it. */
  private async open({otherNumber, ...access}: ChipAccessData): Promise<SecureMessaging | null> {
    const card = await this.authenticate(access);
    return card || !otherNumber ? card : this.authenticate({...access, documentNumber: otherNumber});
  }

  private async authenticate(access: ChipAccessData): Promise<SecureMessaging | null> {
    if (!isSuccess(await this.sendAPDU(SELECT_APPLICATION))) {
      throw new Error('Failed to select e-ID application. Card may not be ICAO compliant.');
    }
    const keys = await deriveBACKeys(access);
    const challenge = await this.sendAPDU(GET_CHALLENGE);
    if (challenge.length < 10 || !isSuccess(challenge)) throw new Error('GET CHALLENGE failed');
    const request = await buildBACCryptogram(keys, challenge.slice(0, 8));
    const answer = await this.sendAPDU([...EXTERNAL_AUTHENTICATE, ...request.cryptogram, 0x28]);
    const session = isSuccess(answer) ? await openSession(keys, request, answer.slice(0, -2)) : null;
    return session && new SecureMessaging(session, this.sendAPDU);
  }

  private async readPhoto(card: SecureMessaging): Promise<ChipFacePhoto | undefined> {
    try {
      return parseDG2(await this.readDataGroup(card, DATA_GROUPS.dg2));
    } catch (error) {
      console.warn('[QMChip] DG2 read failed (some cards restrict access):', error);
      return undefined;
    }
  }

  private async readDataGroup(card: SecureMessaging, file: Bytes): Promise<Bytes> {
    await card.send({header: [0x00, 0xa4, 0x02, 0x0c], data: file});
    const bytes: Bytes = [];
    let total = 0;
    do {
      const offset = bytes.length;
      if (offset >= OFFSET_LIMIT) throw new Error('This file of the chip is too long to be read.');
      const answer = await card.send({header: [0x00, 0xb0, offset >> 8, offset & 0xff], expects: CHUNK_SIZE});
      const chunk = answer.slice(0, -2);
      if (chunk.length === 0) break;
      if (offset === 0 && chunk.length > 4) total = parseTLVLength(chunk);
      for (const byte of chunk) bytes.push(byte);
      if (answer.at(-2) === BEYOND_END) break;
    } while (total === 0 || bytes.length < total);
    return bytes;
  }

  private sendAPDU = async (command: Bytes): Promise<Bytes> => {
    try {
      return await Nfc.transceive(command);
    } catch (error) {
      console.warn('[QMChip] APDU error:', error);
      throw error;
    }
  };
}

export const qmChipService = new QMChipService();

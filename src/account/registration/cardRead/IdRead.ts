import {createStore} from 'zustand/vanilla';
import {messageOf} from '../../../core/api/ApiError';
import {withTimeout} from '../../../core/withTimeout';
import {currentLang, tr} from '../../../i18n';
import {
  type CardSides,
  type MrzProbeHit,
  type PhoneRead,
  phoneReadFrom,
  preparedPhoto,
  readMrzOnPhone,
} from '../../../identity';
import '../../texts/idScan';
import {type CardScanResult, missingCritical, serverHonoursMode, serverReadUsable} from './CardScanResult';
import {
  EMPTY_FORM,
  type FrontKey,
  formFromDevice,
  formFromServer,
  type IdForm,
  mergeServerFront,
  mergeServerNames,
  moveToCounty,
  type NameCorrection,
  typeFrontField,
  typeName,
} from './IdForm';
import {PhotoUploads} from './PhotoUploads';
import {type AgreementCheck, checkFrom, mrzVerifiedFor, type ReadSource} from './readAgreement';
import {serverReadCard} from './registrationServer';
import {scanAgreementPayload} from './scanAgreement';

/**
 * The longest time that the member waits for the upload of her photos, because she can't leave the page meanwhile. Then
 * she reads an error, but the uploads continue, and her next try waits for them again.
 */
const PHOTOS_WAIT_MS = 180_000;

export type ReadPhase = 'idle' | 'preparing' | 'phone' | 'server-fast' | 'server-full';

export interface IdReadState {
  phase: ReadPhase;
  /** When the phase began. */
  phaseSince: number;
  /** Why the last read failed. */
  error: string;
  /** True if neither the phone nor the server could read the photos. */
  isUnreadable: boolean;
  form: IdForm;
  /** Whether the phone or the server has read what is in the form. */
  readSource: ReadSource;
  phone: PhoneRead | null;
  /** How the server's read compares with the phone's. */
  check: AgreementCheck;
}

const NOTHING_READ: IdReadState = {
  phase: 'idle',
  phaseSince: 0,
  error: '',
  isUnreadable: false,
  form: EMPTY_FORM,
  readSource: null,
  phone: null,
  check: {status: 'idle'},
};

/**
 * Reads a new member's details from two photos of her ID card. The phone reads the code lines on the back. If it can't,
 * the member waits for the server. If it can, the server checks the result in the background. Details that the server
 * adds later never replace what the member has typed.
 */
export class IdRead {
  readonly store = createStore<IdReadState>(() => NOTHING_READ);
  /** The number of the latest read or reset. Results of an earlier read are ignored. */
  private newest = 0;
  private changes = 0;
  private photos: CardSides | null = null;
  private readonly uploads = new PhotoUploads();
  private verifying: Promise<void> | null = null;
  private timings: Record<string, number> = {};
  private nameCorrection: NameCorrection | null = null;

  /** Returns whether the form was filled. `previewRead` is what the phone read in the preview just before the photo. */
  async read(frontPhoto: string, backPhoto: string, previewRead: MrzProbeHit | null): Promise<boolean> {
    const readNumber = ++this.newest;
    this.changes += 1;
    this.set({error: '', isUnreadable: false, check: {status: 'idle'}, readSource: null, phone: null});
    this.enter('preparing');
    try {
      const photos = await this.prepareBoth(frontPhoto, backPhoto, readNumber);
      if (!photos) return false;
      this.enter('phone');
      const onPhone = await readMrzOnPhone(photos.back);
      if (readNumber !== this.newest) return false;
      this.timings.phoneReadMs = onPhone.ms;
      const phone = phoneReadFrom(onPhone, previewRead);
      if (!phone) return await this.readOnServer(photos, readNumber);

      this.set({form: formFromDevice(phone.read), readSource: 'device', phone});
      this.verifying = this.verify(photos, phone, readNumber);
      return true;
    } catch (error) {
      if (readNumber === this.newest) this.set({error: messageOf(error, tr('auth.reading.unfinished'))});
      return false;
    } finally {
      if (readNumber === this.newest) this.enter('idle');
    }
  }

  reset() {
    this.newest += 1;
    this.changes += 1;
    this.photos = null;
    this.uploads.forget();
    this.verifying = null;
    this.timings = {};
    this.nameCorrection = null;
    this.set({...NOTHING_READ, phaseSince: Date.now()});
  }

  setName = (fullName: string) => this.type(form => typeName(form, fullName));
  setFrontField = (key: FrontKey, value: string) => this.type(form => typeFrontField(form, key, value));
  moveToCounty = (county: string) => this.type(form => moveToCounty(form, county));

  currentForm = () => this.store.getState().form;

  /** Returns how often the member has changed the form, by typing or with another card. */
  changesByMember = () => this.changes;

  mrzVerified() {
    const {readSource, form, check} = this.store.getState();
    return mrzVerifiedFor(readSource, form.fields, check);
  }

  /** Returns the server's check once it has ended, or its state after `ms` milliseconds. */
  async waitForCheck(ms: number): Promise<AgreementCheck> {
    const isRunning = this.store.getState().check.status === 'running';
    if (isRunning && this.verifying) await withTimeout(ms, this.verifying, undefined);
    return this.store.getState().check;
  }

  /** Returns where the server stores the two photos. Throws a message for the member if one hasn't arrived. */
  async documentUrls(): Promise<CardSides> {
    const sent =
      this.photos && (await withTimeout(PHOTOS_WAIT_MS, this.uploads.finish(this.photos), undefined));
    const {documentFrontUrl, documentBackUrl} = this.currentForm().fields;
    const front = sent?.front || documentFrontUrl;
    const back = sent?.back || documentBackUrl;
    if (front && back) return {front, back};
    throw new Error(tr(this.photos ? 'auth.reading.photosNotSent' : 'auth.reading.photosMissing'));
  }

  scanAgreement() {
    const {readSource, form, check, phone} = this.store.getState();
    return scanAgreementPayload({
      readSource,
      fields: form.fields,
      check,
      device: phone && {ms: phone.ms, frame: phone.frame, mrzValid: phone.read.mrz_valid},
      timings: this.timings,
      nameOrigin: form.origin.fullName,
      nameCorrection: this.nameCorrection,
    });
  }

  /** Ignores the result of a read under way. */
  stop() {
    this.newest += 1;
  }

  private set(changes: Partial<IdReadState>) {
    this.store.setState(changes);
  }

  private enter(phase: ReadPhase) {
    this.set({phase, phaseSince: Date.now()});
  }

  private type(change: (form: IdForm) => IdForm) {
    this.changes += 1;
    this.set({form: change(this.currentForm())});
  }

  private async prepareBoth(
    frontPhoto: string,
    backPhoto: string,
    readNumber: number,
  ): Promise<CardSides | null> {
    const startedAt = Date.now();
    const [front, back] = await Promise.all([preparedPhoto(frontPhoto), preparedPhoto(backPhoto)]);
    if (readNumber !== this.newest) return null;
    this.timings = {
      prepareMs: Date.now() - startedAt,
      ...(front.bytes !== null && {frontBytes: front.bytes}),
      ...(back.bytes !== null && {backBytes: back.bytes}),
    };
    this.photos = {front: front.uri, back: back.uri};
    return this.photos;
  }

  private async readOnServer(photos: CardSides, readNumber: number): Promise<boolean> {
    const startedAt = Date.now();
    const readAs = (phase: 'server-fast' | 'server-full', mode: 'fast' | 'full') => {
      this.enter(phase);
      return serverReadCard(photos.front, photos.back, mode);
    };
    let read = await readAs('server-fast', 'fast');
    if (readNumber !== this.newest) return false;
    if (missingCritical(read).length && serverHonoursMode(read)) {
      read = await readAs('server-full', 'full');
      if (readNumber !== this.newest) return false;
    }
    this.timings.serverReadMs = Date.now() - startedAt;
    if (!serverReadUsable(read)) {
      // The server gives its reason in English only.
      const error = (currentLang() === 'en' && read.error) || tr('auth.reading.unreadable');
      this.set({error, isUnreadable: true});
      return false;
    }
    this.set({form: formFromServer(read), readSource: 'server', phone: null});
    this.uploads.start(photos);
    return true;
  }

  /** Lets the server check the phone's read while the member goes on. */
  private async verify(photos: CardSides, phone: PhoneRead, readNumber: number) {
    const startedAt = Date.now();
    this.set({check: {status: 'running'}});
    try {
      const read = await serverReadCard(photos.front, photos.back, 'verify', phone);
      if (readNumber === this.newest) this.merge(read, phone, Date.now() - startedAt);
    } catch (error) {
      const check: AgreementCheck = {
        status: 'failed',
        error: messageOf(error, 'Quillmere could not be reached.'),
        ms: Date.now() - startedAt,
      };
      if (readNumber === this.newest) this.set({check});
    }
    // Upload the photos only after the check: in parallel, both would be slower on a weak connection.
    if (readNumber === this.newest && !this.uploads.hasStarted) this.uploads.start(photos);
  }

  private merge(read: CardScanResult, phone: PhoneRead, ms: number) {
    const withFront = mergeServerFront(this.currentForm(), read).form;
    const {form, applied, correction} = mergeServerNames(withFront, read);
    if (correction) this.nameCorrection = correction;
    this.set({form, check: checkFrom(read, phone.read, ms, {namesAdopted: applied})});
  }
}

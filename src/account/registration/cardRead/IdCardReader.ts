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
import {type CardScanResult, isServerReadUsable, missingRequired, serverKnowsModes} from './CardScanResult';
import {type CardCheck, checkFrom, isMrzVerified, type ReadSource} from './compareReads';
import {
  EMPTY_FORM,
  type FrontKey,
  formFromDevice,
  formFromServer,
  type IdForm,
  mergeServerFront,
  mergeServerNames,
  type NameCorrection,
  withCounty,
  withCountyOf,
  withTypedField,
  withTypedName,
} from './IdForm';
import {PhotoUploads} from './PhotoUploads';
import {readCardOnServer} from './registrationServer';
import {scanAgreementPayload} from './scanAgreement';

/**
 * The member can't leave the page while she waits for the upload of her photos, so she waits no longer than this. Then
 * she reads an error, but the uploads continue, and her next try waits for them again.
 */
const PHOTOS_WAIT_MS = 180_000;

export type ReadPhase = 'idle' | 'preparing' | 'phone' | 'server-fast' | 'server-full';

export interface IdCardState {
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
  phoneRead: PhoneRead | null;
  /** Whether the server has read the same as the phone. */
  check: CardCheck;
}

const NOTHING_READ: IdCardState = {
  phase: 'idle',
  phaseSince: 0,
  error: '',
  isUnreadable: false,
  form: EMPTY_FORM,
  readSource: null,
  phoneRead: null,
  check: {status: 'idle'},
};

/**
 * Reads a new member's details from two photos of her ID card. The phone reads the code lines on the back (MRZ). If it
 * can't, the member waits for the server. If it can, the server checks the result in the background. Details that the
 * server adds later never replace what the member has typed.
 */
export class IdCardReader {
  readonly store = createStore<IdCardState>(() => NOTHING_READ);
  /** The number of the latest read or reset. Results of an earlier read are ignored. */
  private latestRead = 0;
  private changeCount = 0;
  private photos: CardSides | null = null;
  private readonly uploads = new PhotoUploads();
  private verifying: Promise<void> | null = null;
  private timings: Record<string, number> = {};
  private nameCorrection: NameCorrection | null = null;

  /** Returns whether the form was filled. `previewRead` is what the phone read in the preview just before the photo. */
  async read(frontPhoto: string, backPhoto: string, previewRead: MrzProbeHit | null): Promise<boolean> {
    const readNumber = ++this.latestRead;
    this.changeCount += 1;
    this.set({error: '', isUnreadable: false, check: {status: 'idle'}, readSource: null, phoneRead: null});
    this.setPhase('preparing');
    try {
      const photos = await this.prepareBoth(frontPhoto, backPhoto, readNumber);
      if (!photos) return false;
      this.setPhase('phone');
      const onPhone = await readMrzOnPhone(photos.back);
      if (readNumber !== this.latestRead) return false;
      this.timings.phoneReadMs = onPhone.ms;
      const phoneRead = phoneReadFrom(onPhone, previewRead);
      if (!phoneRead) return await this.readOnServer(photos, readNumber);

      this.fillIn(formFromDevice(phoneRead.read), 'device', phoneRead);
      this.verifying = this.verify(photos, phoneRead, readNumber);
      return true;
    } catch (error) {
      if (readNumber === this.latestRead) this.set({error: messageOf(error, tr('auth.reading.unfinished'))});
      return false;
    } finally {
      if (readNumber === this.latestRead) this.setPhase('idle');
    }
  }

  /** Forgets the card. With `keepsCounty`, the county stays as it is, also when the next photos are read. */
  reset(keepsCounty = false) {
    this.latestRead += 1;
    this.changeCount += 1;
    this.photos = null;
    this.uploads.forget();
    this.verifying = null;
    this.timings = {};
    this.nameCorrection = null;
    const form = keepsCounty ? withCountyOf(this.currentForm(), EMPTY_FORM) : EMPTY_FORM;
    this.set({...NOTHING_READ, form, phaseSince: Date.now()});
  }

  setName = (fullName: string) => this.changeForm(form => withTypedName(form, fullName));
  setFrontField = (key: FrontKey, value: string) => this.changeForm(form => withTypedField(form, key, value));
  moveToCounty = (county: string) => this.changeForm(form => withCounty(form, county));

  currentForm = () => this.store.getState().form;

  /** Returns how often the member has changed the form, by typing or with another card. */
  changesByMember = () => this.changeCount;

  isMrzVerified() {
    const {readSource, form, check} = this.store.getState();
    return isMrzVerified(readSource, form.fields, check);
  }

  /** Returns the server's check once it has ended, or its state after `ms` milliseconds. */
  async waitForCheck(ms: number): Promise<CardCheck> {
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
    const {readSource, form, check, phoneRead} = this.store.getState();
    return scanAgreementPayload({
      readSource,
      fields: form.fields,
      check,
      device: phoneRead && {ms: phoneRead.ms, frame: phoneRead.frame, mrzValid: phoneRead.read.mrz_valid},
      timings: this.timings,
      nameOrigin: form.origin.fullName,
      nameCorrection: this.nameCorrection,
    });
  }

  /** Ignores the result of a read under way. */
  stop() {
    this.latestRead += 1;
  }

  private set(changes: Partial<IdCardState>) {
    this.store.setState(changes);
  }

  private setPhase(phase: ReadPhase) {
    this.set({phase, phaseSince: Date.now()});
  }

  private changeForm(change: (form: IdForm) => IdForm) {
    this.changeCount += 1;
    this.set({form: change(this.currentForm())});
  }

  private fillIn(form: IdForm, readSource: ReadSource, phoneRead: PhoneRead | null) {
    this.set({form: withCountyOf(this.currentForm(), form), readSource, phoneRead});
  }

  private async prepareBoth(
    frontPhoto: string,
    backPhoto: string,
    readNumber: number,
  ): Promise<CardSides | null> {
    const startedAt = Date.now();
    const [front, back] = await Promise.all([preparedPhoto(frontPhoto), preparedPhoto(backPhoto)]);
    if (readNumber !== this.latestRead) return null;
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
      this.setPhase(phase);
      return readCardOnServer(photos.front, photos.back, mode);
    };
    let read = await readAs('server-fast', 'fast');
    if (readNumber !== this.latestRead) return false;
    if (missingRequired(read).length && serverKnowsModes(read)) {
      read = await readAs('server-full', 'full');
      if (readNumber !== this.latestRead) return false;
    }
    this.timings.serverReadMs = Date.now() - startedAt;
    if (!isServerReadUsable(read)) {
      // The server gives its reason in English only.
      const error = (currentLang() === 'en' && read.error) || tr('auth.reading.unreadable');
      this.set({error, isUnreadable: true});
      return false;
    }
    this.fillIn(formFromServer(read), 'server', null);
    this.uploads.start(photos);
    return true;
  }

  /** Lets the server check what the phone has read, while the member goes on. */
  private async verify(photos: CardSides, phoneRead: PhoneRead, readNumber: number) {
    const startedAt = Date.now();
    this.set({check: {status: 'running'}});
    try {
      const read = await readCardOnServer(photos.front, photos.back, 'verify', phoneRead);
      if (readNumber === this.latestRead) this.merge(read, phoneRead, Date.now() - startedAt);
    } catch (error) {
      const check: CardCheck = {
        status: 'failed',
        error: messageOf(error, 'Quillmere could not be reached.'),
        ms: Date.now() - startedAt,
      };
      if (readNumber === this.latestRead) this.set({check});
    }
    // Upload the photos only after the check: in parallel, the check would take longer on a weak connection.
    if (readNumber === this.latestRead && !this.uploads.hasStarted) this.uploads.start(photos);
  }

  private merge(read: CardScanResult, phoneRead: PhoneRead, ms: number) {
    const withFront = mergeServerFront(this.currentForm(), read).form;
    const {form, applied, correction} = mergeServerNames(withFront, read);
    if (correction) this.nameCorrection = correction;
    this.set({form, check: checkFrom(read, phoneRead.read, ms, {namesAdopted: applied})});
  }
}

import {useEffect, useRef, useState} from 'react';
import {Alert} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {isFinalRefusal} from '../../core/api/finalRefusal';
import {alertFailure} from '../../core/requests/alertFailure';
import {useIdempotencyKey} from '../../core/requests/useIdempotencyKey';
import {useRequest} from '../../core/requests/useRequest';
import {type TextKey, tr} from '../../i18n';
import {dropPhotosOf} from '../../identity';
import {accountPayload} from '../rules/accountDraft';
import '../texts/registration';
import type {IdCardReader} from './cardRead/IdCardReader';
import {registerMember} from './cardRead/registrationServer';
import type {ScanAgreement} from './cardRead/scanAgreement';
import {memberRegistrationRequest, type Registration, registrationProblem} from './memberRegistration';

/** How long the server may take to check the card. After that, the account is created without the result. */
const CHECK_WAIT_MS = 15_000;

const PROGRESS = {
  check: 'auth.reg.statusCheck',
  photos: 'auth.reg.statusPhotos',
  account: 'auth.reg.statusAccount',
} as const satisfies Record<string, TextKey>;

/**
 * True if the server refuses because the phone number isn't confirmed. Each server words this differently, and "phone"
 * alone isn't enough: some refusals of a PIN have that word, too.
 */
const isPhoneUnconfirmed = (failure: unknown) =>
  /phone.*(confirm|verif|expired)/i.test(messageOf(failure, ''));

/** A request to create the account. It is kept in case its response is lost: the account may exist all the same. */
interface Attempt {
  /** What the member had entered when the request was made. */
  entries: string;
  request: ReturnType<typeof memberRegistrationRequest>;
  scanAgreement: ScanAgreement;
}

interface CreateAccountOptions {
  /** The folder with the photos of the card. */
  photoFolder: string;
  cardReader: IdCardReader;
  /** Called when the server no longer accepts the phone number as confirmed. */
  onPhoneUnconfirmed: () => void;
}

/** Creates the account, and only once, however often the member has to try. */
export function useCreateAccount({photoFolder, cardReader, onPhoneUnconfirmed}: CreateAccountOptions) {
  const {busy, send} = useRequest();
  const idempotencyKey = useIdempotencyKey();
  const [progress, setProgress] = useState<TextKey | null>(null);
  const [isCreated, setIsCreated] = useState(false);
  const lastAttempt = useRef<Attempt | null>(null);
  const creation = useRef(Promise.resolve());

  // Deletes the card's photos when the screen closes, but not before a request under way has ended.
  useEffect(
    () => () => {
      void creation.current.finally(() => dropPhotosOf(photoFolder));
    },
    [photoFolder],
  );

  const entriesOf = ({form: _, draft, signsInByEmail, ...rest}: Registration) =>
    JSON.stringify([rest, accountPayload(draft, signsInByEmail), cardReader.changesByMember()]);

  async function prepare(registration: Registration): Promise<Attempt> {
    if (cardReader.store.getState().check.status === 'running') {
      setProgress(PROGRESS.check);
      await cardReader.waitForCheck(CHECK_WAIT_MS);
    }
    setProgress(PROGRESS.photos);
    const photos = await cardReader.documentUrls();
    // The server may have read more details during the wait.
    const latest = {...registration, form: cardReader.currentForm()};
    return {
      entries: entriesOf(registration),
      request: memberRegistrationRequest(latest, {mrzVerified: cardReader.isMrzVerified(), photos}),
      scanAgreement: cardReader.scanAgreement(),
    };
  }

  async function create(registration: Registration) {
    try {
      // After a lost response the same request is sent again, unless the member has changed something. A new request
      // would be refused, because the phone number may already have an account.
      const isUnchanged = lastAttempt.current?.entries === entriesOf(registration);
      const attempt = (isUnchanged && lastAttempt.current) || (await prepare(registration));
      lastAttempt.current = attempt;
      setProgress(PROGRESS.account);
      await registerMember(attempt.request, idempotencyKey, attempt.scanAgreement);
    } catch (failure) {
      if (isFinalRefusal(failure)) lastAttempt.current = null;
      if (isPhoneUnconfirmed(failure)) onPhoneUnconfirmed();
      alertFailure(tr('auth.reg.failedTitle'), failure, tr('auth.reg.failedBody'));
      throw failure;
    } finally {
      setProgress(null);
    }
  }

  const handleRegister = async (registration: Registration) => {
    const problem = registrationProblem({...registration, form: cardReader.currentForm()});
    if (problem) return Alert.alert(tr(problem.title), tr(problem.body));
    creation.current = send(
      () => create(registration),
      () => setIsCreated(true),
    );
    await creation.current;
  };

  return {handleRegister, isCreating: busy, progress, isCreated};
}

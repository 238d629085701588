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
import type {IdRead} from './cardRead/IdRead';
import {registerMember} from './cardRead/registrationServer';
import type {ScanAgreement} from './cardRead/scanAgreement';
import {memberRegistrationRequest, missingForAccount, type Registration} from './memberRegistration';

/** How long to wait for the server's read of the card. Then the account is created without it. */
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

/** A request that may have reached the server although no response came back. */
interface Unanswered {
  /** What the member had entered when the request was made. */
  entered: string;
  request: ReturnType<typeof memberRegistrationRequest>;
  scanAgreement: ScanAgreement;
}

interface CreateAccountOptions {
  /** The name under which the photos of the card are kept. */
  check: string;
  idRead: IdRead;
  /** Called when the server no longer accepts the phone number as confirmed. */
  onPhoneUnconfirmed: () => void;
}

/** Creates the account, and only once, however often the member has to try. */
export function useCreateAccount({check, idRead, onPhoneUnconfirmed}: CreateAccountOptions) {
  const {busy, send} = useRequest();
  const idempotencyKey = useIdempotencyKey();
  const [progress, setProgress] = useState<TextKey | null>(null);
  const [isCreated, setIsCreated] = useState(false);
  const unanswered = useRef<Unanswered | null>(null);
  const running = useRef(Promise.resolve());

  // Deletes the card's photos when the screen closes, but not before a request under way has ended.
  useEffect(
    () => () => {
      void running.current.finally(() => dropPhotosOf(check));
    },
    [check],
  );

  const entered = ({form: _, draft, useEmail, ...rest}: Registration) =>
    JSON.stringify([rest, accountPayload(draft, useEmail), idRead.changesByMember()]);

  async function prepare(registration: Registration): Promise<Unanswered> {
    if (idRead.store.getState().check.status === 'running') {
      setProgress(PROGRESS.check);
      await idRead.waitForCheck(CHECK_WAIT_MS);
    }
    setProgress(PROGRESS.photos);
    const photos = await idRead.documentUrls();
    // The server's read may have added details during the wait.
    const latest = {...registration, form: idRead.currentForm()};
    return {
      entered: entered(registration),
      request: memberRegistrationRequest(latest, {mrzVerified: idRead.mrzVerified(), photos}),
      scanAgreement: idRead.scanAgreement(),
    };
  }

  async function create(registration: Registration) {
    try {
      // After a lost response the same request is sent again, unless the member has changed something. A new request
      // would be refused, because the phone number may already have an account.
      const isSame = unanswered.current?.entered === entered(registration);
      const attempt = (isSame && unanswered.current) || (await prepare(registration));
      unanswered.current = attempt;
      setProgress(PROGRESS.account);
      await registerMember(attempt.request, idempotencyKey, attempt.scanAgreement);
    } catch (failure) {
      if (isFinalRefusal(failure)) unanswered.current = null;
      if (isPhoneUnconfirmed(failure)) onPhoneUnconfirmed();
      alertFailure(tr('auth.reg.failedTitle'), failure, tr('auth.reg.failedBody'));
      throw failure;
    } finally {
      setProgress(null);
    }
  }

  const handleRegister = async (registration: Registration) => {
    const missing = missingForAccount({...registration, form: idRead.currentForm()});
    if (missing) return Alert.alert(tr(missing.title), tr(missing.body));
    running.current = send(
      () => create(registration),
      () => setIsCreated(true),
    );
    await running.current;
  };

  return {handleRegister, isCreating: busy, progress, isCreated};
}

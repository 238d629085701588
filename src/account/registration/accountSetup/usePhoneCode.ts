import {useState} from 'react';
import {isUnanswered, messageOf} from '../../../core/api/ApiError';
import {apiClient} from '../../../core/api/apiClient';
import {toE164} from '../../../core/phoneNumber';
import {asRecord, asText} from '../../../core/readers';
import {useIdempotencyKey} from '../../../core/requests/useIdempotencyKey';
import {useRequest} from '../../../core/requests/useRequest';
import {useDateNow} from '../../../core/useClock';
import {useT} from '../../../i18n';
import {isCodeComplete} from '../../../ui';
import '../../texts/accountSetup';

const RESEND_AFTER_MS = 60_000;

/** True if only a new code helps: this one is too old or was tried too often. */
const isUsedUp = (failure: unknown) => /expired/i.test(messageOf(failure, ''));

/** Keeps a new member's phone number, and confirms with a code that the phone is hers. */
export function usePhoneCode() {
  const {t} = useT();
  const [phone, setPhone] = useState('');
  const [code, setCode] = useState('');
  /**
   * `isSendConfirmed` is false after a lost response: the SMS may still arrive, and the member can request another at
   * once.
   */
  const [sent, setSent] = useState<{to: string; at: number; isSendConfirmed: boolean} | null>(null);
  /** The last number that was confirmed, with the server's proof. */
  const [confirmed, setConfirmed] = useState<{phone: string; token: string} | null>(null);
  const [isChecking, setIsChecking] = useState(false);
  const {busy, failure, clearFailure, send} = useRequest();
  const idempotencyKey = useIdempotencyKey();

  const number = toE164(phone);
  // A code confirms only the number it was sent to. Another number can have its own code at once.
  const codeSentTo = sent && sent.to === number ? sent.to : null;
  const token = confirmed && confirmed.phone === number ? confirmed.token : '';
  const secondsToResend = useSecondsUntil(codeSentTo && !token ? sent!.at + RESEND_AFTER_MS : 0);

  const forgetConfirmation = () => {
    setConfirmed(null);
    setSent(null);
    setCode('');
  };

  const handleSendOtp = () => {
    setIsChecking(false);
    return send(
      async () => {
        if (!number) throw new Error(t('auth.reg.phoneFormat'));
        // The SMS may come before the response, or without one.
        setCode('');
        const {success, message} = asRecord(await apiClient.sendOtp(number));
        if (success !== true) throw new Error(asText(message) || t('auth.reg.otpSendFailed'));
        return number;
      },
      to => setSent({to, at: Date.now(), isSendConfirmed: true}),
      failure => {
        // No other code comes, so the typed one may still be right.
        if (!isUnanswered(failure)) return setCode(typed => typed || code);
        clearFailure();
        setSent({to: number!, at: 0, isSendConfirmed: false});
      },
    );
  };

  const handleVerifyOtp = () => {
    // While another code is being requested, `send` ignores this check, so the page mustn’t say that it is under way.
    if (busy) return;
    setIsChecking(true);
    return send(
      async () => {
        if (!isCodeComplete(code)) throw new Error(t('auth.reg.enterSixDigits'));
        const answer = await apiClient.verifyOtp(codeSentTo!, code, idempotencyKey);
        const {verified, token: newToken, message} = asRecord(answer);
        if (verified !== true || !asText(newToken)) {
          throw new Error(asText(message) || t('auth.reg.verifyFailed'));
        }
        return asText(newToken);
      },
      newToken => setConfirmed({phone: codeSentTo!, token: newToken}),
      // The member needs a new code now, so `at: 0` ends the wait.
      failure => isUsedUp(failure) && setSent({to: codeSentTo!, at: 0, isSendConfirmed: true}),
    );
  };

  return {
    phone,
    setPhone: (text: string) => {
      setPhone(text);
      clearFailure();
    },
    code,
    setCode: (digits: string) => {
      setCode(digits);
      clearFailure();
    },
    token,
    codeSentTo,
    isSendConfirmed: sent?.isSendConfirmed === true,
    secondsToResend,
    isSending: busy && !isChecking,
    isChecking: busy && isChecking,
    isRefused: failure != null && !isUnanswered(failure),
    message:
      failure == null
        ? ''
        : messageOf(failure, t(isChecking ? 'auth.reg.verifyFailed' : 'auth.reg.codeSendFailed')),
    handleSendOtp,
    handleVerifyOtp,
    forgetConfirmation,
  };
}

export type PhoneCode = ReturnType<typeof usePhoneCode>;

/** Returns the seconds until `time` by the clock, because timers stop while the phone sleeps. */
function useSecondsUntil(time: number) {
  const seconds = Math.ceil((time - useDateNow(time > Date.now())) / 1000);
  // `seconds` can be more than the whole wait only if the phone's clock was set back.
  return seconds > RESEND_AFTER_MS / 1000 + 1 ? 0 : Math.max(0, seconds);
}

import type {UserProfile} from '../../core/session/UserProfile';
import type {Translate} from '../../i18n';
import {fmtDate} from '../../i18n/dates';
import type {BiometricRecords} from './biometricRecords';
import {docLabel, kycView, maskId, sentenceCase} from './memberFacts';
import type {StatusRowProps} from './StatusRow';
import '../texts/ownPages';
import '../texts/profile';
import '../texts/memberWords';

/** Returns the profile's rows for the identity check, the document, the face and the fingerprints. */
export function identityRows(
  t: Translate,
  user: UserProfile | null,
  records: BiometricRecords | null,
): StatusRowProps[] {
  const isUsed = (record: unknown) => records === null || record !== undefined;
  const rows = [checkRow(t, user), documentRow(t, user)];
  if (isUsed(records?.faceEnrolled)) rows.push({name: t('profile.face'), ...faceState(t, records)});
  if (isUsed(records?.fingerprints)) rows.push({name: t('profile.fingerprints'), ...fingerState(t, records)});
  return rows;
}

function checkRow(t: Translate, user: UserProfile | null): StatusRowProps {
  const {label, done, tone} = kycView(user?.kycStatus);
  const date = fmtDate(done ? user?.kycVerifiedAt : user?.kycSubmittedAt, true);
  const dated = done ? 'profile.idCheckSubVerified' : 'profile.idCheckSubSent';
  return {
    name: t('profile.idCheck'),
    subtitle: date ? t(dated, {date}) : t('profile.idCheckSub'),
    state: sentenceCase(label),
    done,
    isRejected: tone === 'neg',
  };
}

function documentRow(t: Translate, user: UserProfile | null): StatusRowProps {
  const onFile = Boolean(user?.mrzVerified || user?.documentFrontUrl);
  return {
    name: t('profile.doc.identity'),
    subtitle: onFile
      ? [docLabel(user?.documentType), maskId(user?.nationalId)].filter(Boolean).join(' ')
      : t('profile.noDocument'),
    state: t(onFile ? 'profile.onFile' : 'common.none'),
    done: onFile,
  };
}

type State = Omit<StatusRowProps, 'name'>;

const checking = (t: Translate): State => ({subtitle: t('profile.checking'), state: null, done: false});
const notRead = (t: Translate): State => ({
  subtitle: t('profile.couldNotCheck'),
  state: t('profile.unknown'),
  done: false,
});
const notEnrolled = (t: Translate): State => ({
  subtitle: t('profile.notEnrolled'),
  state: t('common.none'),
  done: false,
});

function faceState(t: Translate, records: BiometricRecords | null): State {
  if (!records) return checking(t);
  if (records.faceEnrolled === null) return notRead(t);
  return records.faceEnrolled
    ? {subtitle: t('profile.faceUsed'), state: t('profile.enrolled'), done: true}
    : notEnrolled(t);
}

function fingerState(t: Translate, records: BiometricRecords | null): State {
  if (!records) return checking(t);
  if (!records.fingerprints) return notRead(t);
  const {enrolledCount: count, totalFingers: total} = records.fingerprints;
  return count > 0
    ? {subtitle: t('profile.fingerprintsOf', {count, total}), state: `${count}/${total}`, done: true}
    : notEnrolled(t);
}

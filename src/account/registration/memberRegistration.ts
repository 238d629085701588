import type {TextKey} from '../../i18n';
import type {CardSides, PlaceChoice} from '../../identity';
import {consentComplete, consentPurposesOf, MEMBER_CONSENT_VERSION} from '../consent/consent';
import {type AccountDraft, accountPageReady, accountPages, accountPayload} from '../rules/accountDraft';
import {isBirthDateRead, knownUnder18} from './ageRule';
import {cleanName, type IdForm} from './cardRead/IdForm';
import '../texts/accountSetup';
import '../texts/registration';
import '../texts/consent';

/** Everything that a new member has entered. */
export interface Registration {
  organizationId: string;
  form: IdForm;
  /** Where the member votes. The county is in `form`. */
  votingPlace: Omit<PlaceChoice, 'county'>;
  ticked: readonly string[];
  draft: AccountDraft;
  signsInByEmail: boolean;
  isAdult: boolean;
}

/** The texts of the alert that says why the account can't be created yet. */
interface RegistrationProblem {
  title: TextKey;
  body: TextKey;
}

/** True if the card gave the details without which nobody can register. */
export const isCardComplete = ({fullName, idNumber, dateOfBirth}: IdForm['fields']) =>
  cleanName(fullName) !== '' && idNumber !== '' && isBirthDateRead(dateOfBirth);

/** Returns the first reason why the account can't be created yet, or null. */
export function registrationProblem({
  form,
  ticked,
  draft,
  signsInByEmail,
  isAdult,
}: Registration): RegistrationProblem | null {
  const unfinishedPage = accountPages(signsInByEmail).find(
    page => !accountPageReady(page, draft, signsInByEmail),
  );
  if (unfinishedPage) {
    const pinsDiffer = unfinishedPage === 'pinAgain';
    return {title: 'pin.reg.yourAccount', body: pinsDiffer ? 'pin.reg.notSameAlert' : 'pin.reg.checkStep5'};
  }
  if (!isCardComplete(form.fields)) return {title: 'auth.reg.yourCard', body: 'auth.reg.cardNotRead'};
  if (knownUnder18(form.fields.dateOfBirth)) return {title: 'auth.reg.ageTitle', body: 'auth.under18'};
  if (!isAdult) return {title: 'auth.reg.ageTitle', body: 'auth.reg.tickAge'};
  if (!consentComplete(ticked)) return {title: 'auth.consent.title', body: 'auth.reg.consentMissing'};
  return null;
}

/** Leaves out places without a name, because servers may refuse them. */
const knownPlaces = (places: Record<string, string>) =>
  Object.fromEntries(
    Object.entries(places).flatMap(([level, place]) => (place.trim() ? [[level, place.trim()]] : [])),
  );

/** Returns the registration as it is sent to the server. */
export function memberRegistrationRequest(
  {organizationId, form: {fields}, votingPlace, ticked, draft, signsInByEmail}: Registration,
  {mrzVerified, photos}: {mrzVerified: boolean; photos: CardSides},
) {
  const {location, subLocation, county, subCounty} = fields;
  return {
    fullName: cleanName(fields.fullName),
    ...accountPayload(draft, signsInByEmail),
    organizationId,
    dateOfBirth: fields.dateOfBirth,
    gender: fields.gender,
    nationality: fields.nationality,
    documentType: fields.documentType,
    nationalId: fields.idNumber,
    serialNumber: fields.serialNumber,
    dateOfExpiry: fields.dateOfExpiry,
    ...knownPlaces({location, subLocation, county, subCounty, ...votingPlace}),
    consentVersion: MEMBER_CONSENT_VERSION,
    consentPurposes: consentPurposesOf(ticked),
    mrzVerified,
    documentFrontUrl: photos.front,
    documentBackUrl: photos.back,
    ageConfirmed: true,
  };
}

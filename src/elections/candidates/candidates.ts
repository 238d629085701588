import {API_BASE_URL} from '../../core/build/config';
import {resolveLogoUri} from '../../core/organisation/colours';
import {tr} from '../../i18n';
import type {Candidate} from '../records';
import '../texts/elections';

export const candidateNameOf = ({fullName, user, name}: Partial<Candidate>) =>
  fullName || user?.fullName || name || tr('elections.unknown');

export const candidatePartyOf = ({party, politicalParty}: Partial<Candidate>) =>
  party || politicalParty || '';

/** Returns the number on the ballot paper with at least three digits, such as 007. */
export function candidateNumberOf({ballotNumber, candidateNumber}: Partial<Candidate>): string | null {
  const number = ballotNumber ?? candidateNumber ?? '';
  return number === '' ? null : String(number).padStart(3, '0');
}

/** Returns what is added to a name that two candidates share: the ballot number or, without one, the party. */
export function nameSuffixOf(candidate: Partial<Candidate>): string {
  const ballotNumber = candidateNumberOf(candidate);
  return ballotNumber ? tr('elections.no', {no: ballotNumber}) : candidatePartyOf(candidate);
}

/** True if several candidates in a race have this name. */
export const isSharedName = (name: string, namesInRace: readonly string[]) =>
  namesInRace.indexOf(name) !== namesInRace.lastIndexOf(name);

export const candidatePhotoOf = ({photoUrl, user}: Partial<Candidate>) =>
  resolveLogoUri(photoUrl || user?.profilePhotoUrl, API_BASE_URL);

function ballotOrderOf({ballotNumber, candidateNumber}: Partial<Candidate>) {
  const value = ballotNumber ?? candidateNumber;
  const number = value == null ? Number.NaN : Number(value);
  return Number.isFinite(number) ? number : null;
}

/** Sorts candidates by ballot number. Those without one come last, in the server's order. */
export function byBallotNumber(one: Partial<Candidate>, other: Partial<Candidate>) {
  const [first, second] = [ballotOrderOf(one), ballotOrderOf(other)];
  if (first !== null && second !== null) return first - second;
  return Number(first === null) - Number(second === null);
}

/** Returns what a screen reader says for a candidate in a list. */
export function spokenCandidate(candidate: Partial<Candidate>) {
  const party = candidatePartyOf(candidate);
  const ballotNumber = candidateNumberOf(candidate);
  return [
    candidateNameOf(candidate),
    party && `, ${party}`,
    ballotNumber && tr('elections.ballotNumberA11y', {no: ballotNumber}),
  ]
    .filter(Boolean)
    .join('');
}

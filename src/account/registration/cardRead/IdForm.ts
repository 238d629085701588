import {isSamePlace, type MrzRead} from '../../../identity';
import type {CardScanResult, CodeField} from './CardScanResult';
import {nameRelation, nameWords} from './nameRelation';

export const EMPTY_FIELDS = {
  fullName: '',
  firstName: '',
  middleName: '',
  surname: '',
  idNumber: '',
  serialNumber: '',
  dateOfBirth: '',
  dateOfExpiry: '',
  gender: '',
  nationality: '',
  county: '',
  subCounty: '',
  location: '',
  subLocation: '',
  documentType: '',
  documentFrontUrl: '',
  documentBackUrl: '',
  confidence: 0,
  /** True if all check digits of the code lines are right. */
  mrzValid: false,
};
export type IdFields = typeof EMPTY_FIELDS;

/** Where a value comes from: the code lines, read by the phone or the server, the card's front, or the member. */
export type FieldOrigin = 'mrz-phone' | 'mrz-server' | 'card-front' | 'typed';

/** The details of a new member as on her card, each with its origin. An empty detail has none. */
export interface IdForm {
  fields: IdFields;
  origin: Partial<Record<keyof IdFields, FieldOrigin>>;
}

export const EMPTY_FORM: IdForm = {fields: EMPTY_FIELDS, origin: {}};

export const MRZ_KEYS = [
  'fullName',
  'firstName',
  'middleName',
  'surname',
  'idNumber',
  'serialNumber',
  'dateOfBirth',
  'dateOfExpiry',
  'gender',
  'nationality',
  'documentType',
] as const;
export const FRONT_KEYS = ['county', 'subCounty', 'location', 'subLocation'] as const;
export const NAME_KEYS = ['fullName', 'firstName', 'middleName', 'surname'] as const;
/** The details that valid check digits confirm. */
export const CHECK_DIGIT_KEYS = ['idNumber', 'dateOfBirth', 'dateOfExpiry', 'serialNumber'] as const;
export type FrontKey = (typeof FRONT_KEYS)[number];

type CodeRead = Record<CodeField, string> & {confidence: number; mrz_valid: boolean | null};

const codeFields = (read: CodeRead): IdFields => ({
  ...EMPTY_FIELDS,
  fullName: read.full_name,
  firstName: read.first_name,
  middleName: read.middle_name,
  surname: read.surname,
  idNumber: read.id_number,
  serialNumber: read.serial_number,
  dateOfBirth: read.date_of_birth,
  dateOfExpiry: read.date_of_expiry,
  gender: read.gender,
  nationality: read.nationality || 'KEN',
  documentType: read.document_type || 'NATIONAL_ID',
  confidence: read.confidence,
  mrzValid: read.mrz_valid === true,
});

const frontFields = (read: CardScanResult): Record<FrontKey, string> => ({
  county: read.county,
  subCounty: read.sub_county,
  location: read.location,
  subLocation: read.sub_location,
});

/** Returns the origins with `source` for these keys. An empty field has no origin. */
function withOrigin(
  origin: IdForm['origin'],
  fields: IdFields,
  keys: readonly (keyof IdFields)[],
  source: FieldOrigin,
): IdForm['origin'] {
  const changed = {...origin};
  for (const key of keys) {
    if (fields[key]) changed[key] = source;
    else delete changed[key];
  }
  return changed;
}

export function formFromDevice(read: MrzRead): IdForm {
  const fields = codeFields(read);
  return {fields, origin: withOrigin({}, fields, MRZ_KEYS, 'mrz-phone')};
}

export function formFromServer(read: CardScanResult): IdForm {
  const {documentFrontUrl, documentBackUrl} = read;
  const fields = {...codeFields(read), ...frontFields(read), documentFrontUrl, documentBackUrl};
  const fromCode = withOrigin({}, fields, MRZ_KEYS, 'mrz-server');
  return {fields, origin: withOrigin(fromCode, fields, FRONT_KEYS, 'card-front')};
}

/**
 * Fills empty fields with what the server read on the card's front. If the member has chosen another county, the places
 * on the card are left out, because they aren't in that county.
 */
export function mergeServerFront(form: IdForm, serverRead: CardScanResult) {
  const front = frontFields(serverRead);
  const county = form.fields.county.trim();
  const isElsewhere = county !== '' && front.county !== '' && !isSamePlace(county, front.county);
  const filled = isElsewhere ? [] : FRONT_KEYS.filter(key => !form.fields[key].trim() && front[key]);
  const photos = (['documentFrontUrl', 'documentBackUrl'] as const).filter(
    key => !form.fields[key] && serverRead[key],
  );
  if (filled.length + photos.length === 0) return {form, filled};

  const fields = {...form.fields};
  for (const key of filled) fields[key] = front[key];
  for (const key of photos) fields[key] = serverRead[key];
  return {form: {fields, origin: withOrigin(form.origin, fields, filled, 'card-front')}, filled};
}

/** Returns the name as the server corrected it from the card's front, or null. */
export function nameSuggestionFrom({name_suggestion: suggestion}: CardScanResult) {
  if (suggestion?.relation !== 'slip' || suggestion.source !== 'card-front') return null;
  const words = (name: string) => nameWords(name).join(' ');
  const surname = words(suggestion.surname);
  const firstName = words(suggestion.first_name);
  const middleName = words(suggestion.middle_name);
  const fullName = words(suggestion.full_name) || [surname, firstName, middleName].filter(Boolean).join(' ');
  return fullName && surname ? {fullName, surname, firstName, middleName} : null;
}

export interface NameCorrection {
  from: string;
  to: string;
}

/** Replaces a name that the phone misread by a few letters with the one on the card's front. A typed name stays. */
export function mergeServerNames(
  form: IdForm,
  serverRead: CardScanResult,
): {form: IdForm; applied: boolean; correction?: NameCorrection} {
  const names = nameSuggestionFrom(serverRead);
  const from = form.fields.fullName;
  if (!names || form.origin.fullName !== 'mrz-phone' || nameRelation(from, names.fullName) !== 'slip') {
    return {form, applied: false};
  }
  const fields = {...form.fields, ...names};
  return {
    form: {fields, origin: withOrigin(form.origin, fields, NAME_KEYS, 'card-front')},
    applied: true,
    correction: {from, to: names.fullName},
  };
}

/** Returns the form with a typed name, surname first as on the card. */
export function withTypedName(form: IdForm, fullName: string): IdForm {
  const [surname = '', firstName = '', ...others] = fullName.split(/\s+/).filter(Boolean);
  const fields = {...form.fields, fullName, surname, firstName, middleName: others.join(' ')};
  const origin = {...form.origin};
  for (const key of NAME_KEYS) {
    if (surname) origin[key] = 'typed';
    else delete origin[key];
  }
  return {fields, origin};
}

export function withTypedField(form: IdForm, key: FrontKey, value: string): IdForm {
  const origin = {...form.origin};
  const isSameCounty = key === 'county' && isSamePlace(value, form.fields.county);
  if (!value.trim()) delete origin[key];
  else if (!isSameCounty) origin[key] = 'typed';
  return {fields: {...form.fields, [key]: value}, origin};
}

/** Returns the form with another county. The smaller places are cleared, because they aren't in that county. */
export function withCounty(form: IdForm, county: string): IdForm {
  const moved = withTypedField(form, 'county', county);
  if (!form.fields.county.trim()) return moved;
  return FRONT_KEYS.filter(key => key !== 'county').reduce(
    (cleared, key) => withTypedField(cleared, key, ''),
    moved,
  );
}

/** Returns the new form with the county from before, if there was one, and with the origin of that. */
export function withCountyOf(before: IdForm, form: IdForm): IdForm {
  const {county} = before.fields;
  if (!county || isSamePlace(county, form.fields.county)) return form;
  const {fields, origin} = withCounty(form, county);
  return {fields, origin: {...origin, county: before.origin.county}};
}

export const cleanName = (text: string) => text.trim().replace(/\s+/g, ' ');

import {type AnyRecord, asRecord, asText} from '../src/core/readers';
import {ok} from './core/answers';
import {choice} from './core/page';
import type {EndpointFamily} from './core/server';
import {storeFile} from './files';
import type {World} from './world';

/** What the server can claim to read from photos of cards. A person chooses one of these on the practice page. */
const FINDINGS = {
  agrees: 'The same as the phone',
  slip: 'One letter of the name differs, as printed on the front',
  differs: 'Another ID number and another date of birth',
  partial: 'No date of birth at first; a closer look finds it',
  undated: 'No date of birth, however close it looks',
  unreadable: 'Nothing: the photos are not readable',
  unavailable: 'The ML server is out of service, so the API server reads',
};
export type CardReaderFinding = keyof typeof FINDINGS;

const COMPARED = ['id_number', 'date_of_birth', 'full_name', 'gender', 'date_of_expiry'];

/** Letters that are easily taken for each other. */
const LOOKALIKES: Record<string, string> = {O: 'Q', I: 'L', U: 'V', E: 'F', M: 'N', R: 'P', N: 'M'};

/** Returns the card of a new invented person, for phones that could not read the card themselves. */
const inventedCard = (world: World): AnyRecord => ({
  full_name: 'WAIRIMU ASHA NJENGA',
  surname: 'WAIRIMU',
  first_name: 'ASHA',
  middle_name: 'NJENGA',
  id_number: String(91_000_000 + world.members.length),
  serial_number: String(910_000_000 + world.members.length),
  date_of_birth: '1994-08-21',
  date_of_expiry: '2034-08-20',
  gender: 'F',
  nationality: 'KEN',
  document_type: 'NATIONAL_ID',
});

/** Returns the name as printed on the card's front. The code lines on the back differ from it in one letter. */
function printedName({surname, first_name, middle_name}: AnyRecord) {
  const printed = asText(surname).replace(/[OIUEMRN]/, letter => LOOKALIKES[letter] ?? letter);
  const full_name = [printed, first_name, middle_name].filter(Boolean).join(' ');
  return {surname: printed, first_name, middle_name, full_name};
}

function readCard(world: World, mode: string, phoneRead: AnyRecord) {
  const finding = world.cardReaderFinding;
  const fromPhone = phoneRead.success === true;
  const card = fromPhone ? {...phoneRead} : inventedCard(world);
  const common = {mode: mode || 'full', timings_ms: {total: 840}};
  if (finding === 'unreadable') {
    return {
      ...common,
      success: false,
      mrz_valid: false,
      error: 'The code lines on the back could not be read.',
    };
  }
  const read: AnyRecord = {
    ...card,
    ...(finding === 'differs' && {id_number: '90999999', date_of_birth: '1988-01-30'}),
    ...((finding === 'undated' || (finding === 'partial' && mode === 'fast')) && {date_of_birth: ''}),
  };
  return {
    ...read,
    ...common,
    success: true,
    mrz_valid: true,
    confidence: 0.96,
    county: 'NAIROBI',
    sub_county: 'WESTLANDS',
    location: 'KANGEMI',
    sub_location: 'GICHAGI',
    ...(fromPhone && {agreement: compare(card, read, finding)}),
    ...(finding === 'slip' && {
      name_suggestion: {relation: 'slip', source: 'card-front', ...printedName(card)},
    }),
  };
}

function compare(phone: AnyRecord, server: AnyRecord, finding: CardReaderFinding) {
  const fields: Record<string, AnyRecord> = Object.fromEntries(
    COMPARED.map(field => [
      field,
      {device: phone[field], server: server[field], match: phone[field] === server[field]},
    ]),
  );
  if (finding === 'slip') {
    Object.assign(fields.full_name!, {rule: 'printed-slip', printed: printedName(phone).full_name});
  }
  return {compared: true, matches: Object.values(fields).every(({match}) => match), fields};
}

/** Reads the ID card of a person who registers. While the ML server is out of service, the API server reads it. */
export const cardReader: EndpointFamily = ({api, ml, page}, world) => {
  async function answerTo(form: FormData) {
    const [front = null, back = null] = form.getAll('images');
    return {
      ...readCard(world, asText(form.get('mode')), asRecord(form.get('device_read'))),
      documentFrontUrl: await storeFile(world, front, ['image/jpeg']),
      documentBackUrl: await storeFile(world, back, ['image/jpeg']),
    };
  }

  ml.post('/mrz-chip/scan-for-registration-upload', async context => {
    if (world.cardReaderFinding === 'unavailable') return context.json({detail: 'Out of service'}, 503);
    return context.json(await answerTo(await context.req.formData()));
  });
  api.post('/public/scan-id', async context => ok(context, await answerTo(await context.req.formData())));

  page.action('card-reader', ({choice: finding}) => {
    world.cardReaderFinding = finding as CardReaderFinding;
  });
  page.section('Reading cards', () =>
    choice('When somebody registers, the server reads', 'card-reader', FINDINGS, world.cardReaderFinding),
  );
};

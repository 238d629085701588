import {expect, test, vi} from 'vitest';
import {practice} from '../../../../server/testing';
import {apiClient} from '../../../core/api/apiClient';
import {keepPhoto} from '../../../identity/photos/identityPhotos';
import {writeFile} from '../../../platform/Files';
import {QMVisionModule} from '../../../platform/vision/QMVisionModule';
import {IdCardReader} from './IdCardReader';

const CODE_LINES = [
  'IDKEN243524307264175738<<<<<<<',
  '8701129M3310104KEN64175738<<<2',
  'CHEPKOECH<<HASSAN<KAMAU<<<<<<<',
];

/** Makes the phone read these lines on every photo. */
function phoneSees(lines: string[]) {
  const recognised = {lines: lines.map((text, y) => ({text, y}))};
  vi.spyOn(QMVisionModule, 'recognizeText').mockResolvedValue(recognised);
  vi.spyOn(QMVisionModule, 'resizeJpeg').mockImplementation(async path => ({
    uri: `file://${path}`,
    bytes: 7,
  }));
}

const photo = async () =>
  keepPhoto(
    'registration',
    await writeFile(`cache/${crypto.randomUUID()}.jpg`, new Blob(['a photo'], {type: 'image/jpeg'})),
  );
const readBoth = async (card: IdCardReader) => card.read(await photo(), await photo(), null);

test('the phone reads the card, and the server adds what the member has not typed', async () => {
  const {requestsTo} = practice();
  phoneSees(CODE_LINES);
  const card = new IdCardReader();
  expect(await readBoth(card)).toBe(true);
  expect(card.store.getState()).toMatchObject({
    readSource: 'device',
    phase: 'idle',
    check: {status: 'running'},
  });
  card.setFrontField('county', 'Nairobi City');

  expect((await card.waitForCheck(5000)).status).toBe('agreed');
  const {fields, origin} = card.currentForm();
  expect(fields).toMatchObject({
    idNumber: '243524307',
    county: 'Nairobi City',
    subCounty: 'WESTLANDS',
    gender: 'MALE',
  });
  expect(origin).toMatchObject({idNumber: 'mrz-phone', county: 'typed', subCounty: 'card-front'});
  expect(card.isMrzVerified()).toBe(true);
  expect(card.scanAgreement()).toMatchObject({source: 'device', status: 'agreed', deviceFrame: 'photo'});

  const urls = await card.documentUrls();
  expect(await card.documentUrls()).toEqual(urls);
  expect(requestsTo('/api/public/upload-registration-document')).toHaveLength(2);
});

test('if the server reads other details, the check says so and the form stays as it is', async () => {
  const {world} = practice();
  world.cardReaderFinding = 'differs';
  phoneSees(CODE_LINES);
  const card = new IdCardReader();
  await readBoth(card);
  const {status, agreement} = await card.waitForCheck(5000);
  expect([status, agreement?.mismatched]).toEqual(['mismatch', ['id_number', 'date_of_birth']]);
  expect(card.currentForm().fields.idNumber).toBe('243524307');
  expect(card.isMrzVerified()).toBe(false);
});

test('a name that the phone misread is taken from the front of the card, unless the member typed it', async () => {
  const {world} = practice();
  world.cardReaderFinding = 'slip';
  phoneSees(CODE_LINES);
  const [untouched, typed] = [new IdCardReader(), new IdCardReader()];
  await readBoth(untouched);
  await readBoth(typed);
  typed.setName('CHEPKOECH HASSAN');
  expect((await untouched.waitForCheck(5000)).status).toBe('agreed');
  expect((await typed.waitForCheck(5000)).status).toBe('mismatch');
  expect(untouched.scanAgreement().nameCorrection?.from).toBe('CHEPKOECH HASSAN KAMAU');
  expect(untouched.currentForm().origin.fullName).toBe('card-front');
  expect(typed.currentForm().fields.fullName).toBe('CHEPKOECH HASSAN');
  await Promise.all([untouched.documentUrls(), typed.documentUrls()]);
});

test.each([
  ['agrees', true, 'fast'],
  ['partial', true, 'full'],
  ['unreadable', false, 'full'],
  ['unavailable', true, 'fast'],
] as const)(
  'a card that the phone can’t read goes to the server, which is set to "%s"',
  async (reader, isRead, lastMode) => {
    const {world, requestsTo} = practice();
    world.cardReaderFinding = reader;
    phoneSees([]);
    const card = new IdCardReader();
    const phases = new Set<string>();
    card.store.subscribe(({phase}) => phases.add(phase));
    expect(await readBoth(card)).toBe(isRead);
    expect(phases.has('server-full')).toBe(lastMode === 'full');
    const {readSource, error, form} = card.store.getState();
    expect([readSource, error]).toEqual(
      isRead ? ['server', ''] : [null, 'The code lines on the back could not be read.'],
    );
    expect(form.fields.dateOfBirth).toBe(isRead ? '1994-08-21' : '');
    expect(requestsTo('/api/public/scan-id')).toHaveLength(reader === 'unavailable' ? 1 : 0);
  },
);

test('after a reset, the result of a check under way is ignored', async () => {
  practice();
  phoneSees(CODE_LINES);
  const card = new IdCardReader();
  await readBoth(card);
  const verified = card.waitForCheck(5000);
  card.reset();
  await verified;
  expect(card.store.getState()).toMatchObject({
    form: {fields: {county: '', fullName: ''}},
    check: {status: 'idle'},
  });
  await expect(card.documentUrls()).rejects.toThrow('Rescan your ID card in step 2.');
});

test('photos that did not arrive are sent again each time the member tries to create her account', async () => {
  const {trouble, endTrouble} = practice();
  phoneSees(CODE_LINES);
  trouble('503', {times: Infinity});
  const card = new IdCardReader();
  await readBoth(card);
  expect((await card.waitForCheck(5000)).status).toBe('failed');
  await expect(card.documentUrls()).rejects.toThrow('tap Create account again');
  endTrouble();
  expect(Object.values(await card.documentUrls())).toHaveLength(2);
});

test('the member doesn’t wait for slow photos for ever, and each is sent once, after the other', async () => {
  practice().trouble('503', {times: Infinity});
  phoneSees(CODE_LINES);
  const card = new IdCardReader();
  const uploaded = Promise.withResolvers<string>();
  const upload = vi.spyOn(apiClient, 'uploadRegistrationDocument').mockReturnValue(uploaded.promise);
  await readBoth(card);
  await card.waitForCheck(5000);
  vi.useFakeTimers();
  const rejection = expect(card.documentUrls()).rejects.toThrow('tap Create account again');
  await vi.advanceTimersByTimeAsync(180_000);
  await rejection;
  const secondTry = card.documentUrls();
  expect(upload).toHaveBeenCalledTimes(1);
  uploaded.resolve('/files/card');
  expect(await secondTry).toEqual({front: '/files/card', back: '/files/card'});
  expect(upload).toHaveBeenCalledTimes(2);
});

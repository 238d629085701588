import {screen} from '@testing-library/react';
import {describe, expect, test, vi} from 'vitest';
import {openScreen, says} from '../../app/testing';
import {Nfc} from '../../platform/Nfc';
import {buildBACCryptogram, type ChipAccessData, chipCrypto, deriveBACKeys, openSession} from './accessKeys';
import {type Bytes, stringToBytes} from './bytes';
import {parseDG1, parseDG2, parseTLVLength} from './dataGroups';
import {QMChipService} from './QMChipService';
import {SecureMessaging} from './SecureMessaging';
import {SimulatedCard} from './SimulatedCard';

const bytes = (hex: string): Bytes => hex.match(/../g)!.map(pair => Number.parseInt(pair, 16));
const hex = (data: Bytes) =>
  data
    .map(byte => byte.toString(16).padStart(2, '0'))
    .join('')
    .toUpperCase();

test('the worked example of ICAO 9303, part 11, gives the same bytes', async () => {
  const keys = await deriveBACKeys({documentNumber: 'L898902C', dateOfBirth: '690806', expiryDate: '940623'});
  expect(hex(keys.enc)).toBe('AB94FDECF2674FDFB9B391F85D7F76F2');
  expect(hex(keys.mac)).toBe('7962D9ECE03D1ACD4C76089DCE131543');

  vi.spyOn(chipCrypto(), 'randomBytes')
    .mockResolvedValueOnce(bytes('781723860C06C226'))
    .mockResolvedValueOnce(bytes('0B795240CB7049B01C19B33E32804F0B'));
  const request = await buildBACCryptogram(keys, bytes('4608F91988702212'));
  expect(hex(request.cryptogram)).toBe(
    '72C29C2371CC9BDB65B779B8E8D37B29ECC154AA56A8799FAE2F498F76ED92F25F1448EEA8AD90A7',
  );
  const proof = '46B9342A41396CD7386BF5803104D7CEDC122B9132139BAF2EEDC94EE178534F2F2D235D074D7449';
  const session = await openSession(keys, request, bytes(proof));
  expect(hex(session!.keys.enc)).toBe('979EC13B1CBFE9DCD01AB0FED307EAE5');
  expect(hex(session!.keys.mac)).toBe('F1CB1F1FB5ADF208806B89DC579DC1F8');
  expect(hex(session!.counter)).toBe('887022120C06C226');

  const transceive = vi
    .fn()
    .mockResolvedValueOnce(bytes('990290008E08FA855A5D4C50A8ED9000'))
    .mockResolvedValueOnce(bytes('8709019FF0EC34F9922651990290008E08AD55CC17140B2DED9000'));
  const card = new SecureMessaging(session!, transceive);
  expect(hex(await card.send({header: [0x00, 0xa4, 0x02, 0x0c], data: [0x01, 0x1e]}))).toBe('9000');
  expect(hex(await card.send({header: [0x00, 0xb0, 0, 0], expects: 4}))).toBe('60145F019000');
  expect(transceive.mock.calls.map(([command]) => hex(command))).toEqual([
    '0CA4020C158709016375432908C044F68E08BF8B92D635FF24F800',
    '0CB000000D9701048E08ED6705417E96BA5500',
  ]);
});

const PRINTED = {documentNumber: '900000002', dateOfBirth: '910417', expiryDate: '340416'};
const CODE_LINES =
  'IDKEN9000000025<<<<<<<<<<<<<<<' + '9104175M3404161KEN<<<<<<<<<<<4' + 'OTIENO<<BRIAN<MUTUA<<<<<<<<<<<';
const dg1 = (lines: string) => [0x61, lines.length + 3, 0x5f, 0x1f, lines.length, ...stringToBytes(lines)];
const FACE = [0xff, 0xd8, 0xff, ...new Array(700).fill(7), 0xff, 0xd9];
const dg2 = [0x75, 0x82, 0x03, 0x00, ...new Array(20).fill(1), ...FACE, ...new Array(768 - 725).fill(0)];
const FILES = {'1,1': dg1(CODE_LINES), '1,2': dg2};

describe('a chip', () => {
  function holdToPhone(card: SimulatedCard) {
    vi.spyOn(Nfc, 'requestCard').mockResolvedValue();
    vi.spyOn(Nfc, 'transceive').mockImplementation(card.transceive);
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    return vi.spyOn(Nfc, 'release');
  }
  const read = async (access: ChipAccessData = PRINTED) => {
    const stages: string[] = [];
    const result = await new QMChipService().readChip(access, stage => stages.push(stage));
    return {result, stages: stages.join(' ')};
  };

  test('opens with the details printed on the card, and gives name, number and photo', async () => {
    const release = holdToPhone(new SimulatedCard(PRINTED, FILES));
    const {result, stages} = await read();
    expect(result).toMatchObject({
      success: true,
      dg1: {documentNumber: '900000002', fullName: 'OTIENO  BRIAN MUTUA', dateOfBirth: '910417'},
      dg2: {imageFormat: 'JPEG', imageSize: FACE.length},
    });
    expect(stages).toBe('connecting authenticating reading_dg1 reading_dg2 success');
    expect(release).toHaveBeenCalled();
  });

  test('opens with either of the two numbers on the member’s card', async () => {
    holdToPhone(new SimulatedCard(PRINTED, FILES));
    const {result} = await read({
      ...PRINTED,
      documentNumber: '123456789',
      otherNumber: PRINTED.documentNumber,
    });
    expect(result).toMatchObject({success: true, dg1: {documentNumber: '900000002'}});
  });

  test('that doesn’t release its photo is read without it', async () => {
    holdToPhone(new SimulatedCard(PRINTED, {'1,1': FILES['1,1']}));
    const {result} = await read();
    expect(result).toMatchObject({success: true, dg2: undefined});

    vi.spyOn(Nfc, 'isSupported').mockResolvedValue(true);
    vi.spyOn(Nfc, 'isEnabled').mockResolvedValue(true);
    openScreen('NFCChip', {mrzData: PRINTED});
    await says('The chip gave no photo');
    expect(screen.queryByText('Photo stored on the chip read')).toBeNull();
  });

  const notOpened = 'BAC authentication failed. MRZ data may not match chip.';
  test.each([
    ['of another card', PRINTED, {}, FILES, {...PRINTED, dateOfBirth: '910418'}, notOpened],
    ['that only claims to know the details', PRINTED, {hasWrongProof: true}, FILES, PRINTED, notOpened],
    [
      'of a bank',
      PRINTED,
      {isBankCard: true},
      FILES,
      PRINTED,
      'Failed to select e-ID application. Card may not be ICAO compliant.',
    ],
    ['without any data', PRINTED, {}, {}, PRINTED, 'The chip gave no identity data.'],
  ])('%s is not read', async (_, printed, faults, files, access, error) => {
    const card = new SimulatedCard(printed, files, faults);
    holdToPhone(card);
    const {result} = await read(access);
    expect(result).toMatchObject({success: false, bacAuthenticated: false, error});
  });

  test('whose answer is changed on its way fails the read', async () => {
    const card = new SimulatedCard(PRINTED, FILES);
    holdToPhone(card);
    vi.mocked(Nfc.transceive).mockImplementation(async command => {
      const answer = await card.transceive(command);
      if (command[1] === 0xb0) answer[5]! ^= 1;
      return answer;
    });
    expect((await read()).result.success).toBe(false);
  });
});

test.each([
  ['6003', 5],
  ['5F1F02', 5],
  ['618182', 133],
  ['75820300', 772],
  ['6180', 0],
  ['61', 0],
])('a file that begins with %s is %i bytes long', (start, length) => {
  expect(parseTLVLength(bytes(start))).toBe(length);
});

test('a passport’s two code lines are read, and a chip without code lines gives empty fields', () => {
  const lines =
    'P<KENOTIENO<<BRIAN<<<<<<<<<<<<<<<<<<<<<<<<<<' + 'A12345678<KEN9104175M3404161<<<<<<<<<<<<<<04';
  expect(parseDG1(dg1(lines))).toMatchObject({
    documentNumber: 'A12345678',
    nationality: 'KEN',
    dateOfBirth: '910417',
    gender: 'M',
    expiryDate: '340416',
    fullName: 'OTIENO  BRIAN',
  });
  expect(parseDG1([0x61, 0x02, 0x00, 0x00])).toMatchObject({rawMRZ: '', documentNumber: ''});
});

test('a JPEG 2000 photo reaches to the end of the data, and data without a photo fails', () => {
  const photo = [0x00, 0x00, 0x00, 0x0c, 1, 2, 3, 4];
  expect(parseDG2([9, 9, ...photo])).toMatchObject({imageFormat: 'JPEG2000', imageSize: 8});
  expect(() => parseDG2([1, 2, 3, 4, 5, 6])).toThrow('Could not find face image in DG2');
});

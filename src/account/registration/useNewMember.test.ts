import {act, cleanup, renderHook} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {keepPhoto} from '../../identity/photos/identityPhotos';
import {writeFile} from '../../platform/Files';
import {QMVisionModule} from '../../platform/vision/QMVisionModule';
import {useNewMember} from './useNewMember';

afterEach(cleanup);

const CODE_LINES = [
  'IDKEN243524307264175738<<<<<<<',
  '8701129M3310104KEN64175738<<<2',
  'CHEPKOECH<<HASSAN<KAMAU<<<<<<<',
];

test.each([
  ['the phone', CODE_LINES],
  ['the server', []],
])(
  'a member who photographs her card anew keeps the place where she votes, if %s reads it',
  async (_, lines) => {
    practice();
    vi.spyOn(QMVisionModule, 'recognizeText').mockResolvedValue({lines: lines.map((text, y) => ({text, y}))});
    vi.spyOn(QMVisionModule, 'resizeJpeg').mockImplementation(async path => ({
      uri: `file://${path}`,
      bytes: 7,
    }));
    const photo = async () =>
      keepPhoto('registration', await writeFile(`cache/${crypto.randomUUID()}.jpg`, new Blob(['a photo'])));
    const {result} = renderHook(() => useNewMember('details', () => {}));
    const readCard = () =>
      act(async () => {
        const {cardReader} = result.current.card;
        await cardReader.read(await photo(), await photo(), null);
        await cardReader.waitForCheck(5000);
      });

    await readCard();
    act(() => result.current.setVotingPlace({constituency: 'Westlands', ward: ''}));
    act(() => result.current.rescan());
    await readCard();
    expect(result.current.card.origin.county).toBe('card-front');
    act(() => {
      result.current.card.cardReader.moveToCounty('Kisumu');
      result.current.setVotingPlace({constituency: 'Kisumu East', ward: 'Kolwa Central'});
    });
    act(() => result.current.rescan());
    await readCard();
    expect(result.current.card.fields).toMatchObject({
      surname: expect.stringMatching(/./),
      county: 'Kisumu',
      location: '',
    });
    expect(result.current.votingPlace).toEqual({constituency: 'Kisumu East', ward: 'Kolwa Central'});
  },
);

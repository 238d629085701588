import {StackActions, useIsFocused, useNavigation} from '@react-navigation/native';
import {useEffect, useRef, useState} from 'react';
import {messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {asList, asRecord, asText} from '../../core/readers';
import {useRequest} from '../../core/requests/useRequest';
import {tr} from '../../i18n';
import {preparedPhoto, useCardCapture, useCardReading} from '../../identity';
import '../texts/idRecheck';
import {framesNeeded} from './cardFrames';

/** Marks the photos of this check. They belong to no verification, and are deleted when the screen closes. */
export const BALLOT_CHECK = 'before-ballot';
const SHOW_MATCH_MS = 1500;

interface Answer {
  verified: boolean;
  /** What differs, in the server's words. */
  problem: string;
}

function readIdAnswer(raw: unknown): Answer {
  const outer = asRecord(raw);
  const {verified, mismatches, error} = outer.data == null ? outer : asRecord(outer.data);
  const differing = asList(mismatches).map(asText).filter(Boolean);
  return {
    verified: verified === true,
    problem: differing.join('; ') || asText(error) || tr('liveness.rd.err.mismatch'),
  };
}

/** The last check before a ballot: the card is photographed, and the server compares it with the verified one. */
export function useIdRecheck({electionId, reAuthToken}: {electionId: string; reAuthToken: string}) {
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  /** Shown until the member acts: a photo that the camera takes by itself doesn't remove it. */
  const [problem, setProblem] = useState('');
  /** True after a photo that shows no ID card, while the camera looks for the card again. */
  const [isLookingAgain, setIsLookingAgain] = useState(false);
  const [isMatched, setIsMatched] = useState(false);
  const {busy, send} = useRequest();
  const arePhotosInUse = useRef(false);
  arePhotosInUse.current = busy || isMatched;

  const card = useCardCapture({
    photoFolder: BALLOT_CHECK,
    // The camera takes no photo during the comparison: that photo would come too late.
    isShown: !busy && !isMatched,
    framesNeeded,
    maxFailedChecks: 6,
    onPhoto: () => setIsLookingAgain(false),
    onPhotoRemoved: () => setProblem(''),
  });
  const reading = useCardReading({
    card,
    isInUse: () => arePhotosInUse.current,
    onRefused: () => setIsLookingAgain(true),
  });

  useEffect(() => {
    // If the member has gone to another page, the ballot opens when she returns.
    if (!isMatched || !isFocused) return;
    const open = () => navigation.dispatch(StackActions.replace('Voting', {electionId, reAuthToken}));
    const timer = setTimeout(open, SHOW_MATCH_MS);
    return () => clearTimeout(timer);
  }, [isMatched, isFocused, navigation, electionId, reAuthToken]);

  const sendPhotos = async () => {
    const {front, back} = card.photos;
    const [sentFront, sentBack] = await Promise.all([preparedPhoto(front!), back && preparedPhoto(back)]);
    return readIdAnswer(await apiClient.reAuthDocVerify(sentFront.uri, (sentBack || null)?.uri));
  };
  const comparePhotos = () => {
    if (!card.photos.front) return setProblem(tr('liveness.rd.err.front'));
    setProblem('');
    card.stayOnSide();
    // Otherwise, if the comparison fails, the camera would look for the back, which the member has left out. It would
    // photograph the front in its place, because she hasn't turned her card.
    if (!card.photos.back) card.showSide('front');
    void send(
      sendPhotos,
      answer => (answer.verified ? setIsMatched(true) : setProblem(answer.problem)),
      failure => setProblem(messageOf(failure, tr('liveness.rd.err.failed'))),
    );
  };

  return {
    card,
    reading,
    problem:
      problem ||
      (card.failure != null && tr('liveness.rd.err.capture')) ||
      (isLookingAgain && tr('liveness.rd.notId')) ||
      null,
    isComparing: busy,
    isMatched,
    comparePhotos,
  };
}

export type IdRecheck = ReturnType<typeof useIdRecheck>;

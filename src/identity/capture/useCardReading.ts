import {useEffect, useEffectEvent, useRef, useState} from 'react';
import {type PhoneRead, phoneReadFrom, readMrzOnPhone} from '../cardRead/phoneRead';
import {cardJudge, type DocumentPhotoCheck} from '../cardRead/photoChecks';
import {preparedPhoto} from '../photos/identityPhotos';
import type {CardSide} from './cardSides';
import type {CardCapture} from './useCardCapture';

export interface PhotoVerdict {
  isChecking: boolean;
  /** Null without a photo, and when the ML server gave no answer. */
  answer: DocumentPhotoCheck | null;
}

/**
 * The phone's own reading of the card's back, and how long it took. `ran` is false if the phone couldn't
 * start reading.
 */
export type PhoneReadState =
  | {status: 'idle' | 'reading'}
  | {status: 'read'; phone: PhoneRead; ms: number}
  | {status: 'unread'; ran: boolean; ms: number};

/** True if the photo check says that this is no real card. An answer with an error doesn't count. */
export const isNoRealCard = (answer: DocumentPhotoCheck | null) =>
  answer !== null && !answer.error && answer.is_real_document === false;

/**
 * A genuine card may fail every check. So each side is retaken only once; the second photo is kept even if the check
 * refuses it too.
 */
const REFUSALS_TO_RETAKE = 1;

interface CardReadingOptions {
  card: CardCapture;
  /** True once this photo is in use, for example being uploaded. It is then kept, even if the check refuses it. */
  isInUse: (photo: string) => boolean;
  /** Called when a side's photo was refused and the camera looks for the card again. */
  onRefused: (side: CardSide) => void;
}

/**
 * Has the ML server check the photos of a member's card, and the phone read its back. The member needn't wait
 * for either.
 */
export function useCardReading({card, isInUse, onRefused}: CardReadingOptions) {
  const refusals = useRef({front: 0, back: 0});
  const handleAnswer = (side: CardSide, photo: string, answer: DocumentPhotoCheck | null) => {
    if (!isNoRealCard(answer) || isInUse(photo)) return;
    card.noteUnreadable(photo);
    refusals.current[side] += 1;
    if (refusals.current[side] > REFUSALS_TO_RETAKE) return;
    card.retake(side);
    onRefused(side);
  };
  return {
    front: usePhotoCheck('front', card.photos.front, handleAnswer),
    back: usePhotoCheck('back', card.photos.back, handleAnswer),
    phone: usePhoneRead(card.photos.back, card.recentHit),
  };
}

function usePhotoCheck(
  side: CardSide,
  photo: string | null,
  onAnswer: (side: CardSide, photo: string, answer: DocumentPhotoCheck | null) => void,
): PhotoVerdict {
  const [lastAnswer, setLastAnswer] = useState<{photo: string; answer: DocumentPhotoCheck | null} | null>(
    null,
  );
  const reportAnswer = useEffectEvent(onAnswer);
  useEffect(() => {
    if (!photo) return;
    let isReplaced = false;
    const check = async () => {
      const {uri} = await preparedPhoto(photo);
      const answer = await cardJudge.checkPhoto(uri, side);
      if (isReplaced) return;
      setLastAnswer({photo, answer});
      reportAnswer(side, photo, answer);
    };
    void check();
    return () => {
      isReplaced = true;
    };
  }, [photo, side]);
  const isCurrent = lastAnswer !== null && lastAnswer.photo === photo;
  return {isChecking: photo !== null && !isCurrent, answer: isCurrent ? lastAnswer.answer : null};
}

function usePhoneRead(photo: string | null, recentHit: CardCapture['recentHit']) {
  const [state, setState] = useState<PhoneReadState>({status: 'idle'});
  const latestHit = useEffectEvent(recentHit);
  useEffect(() => {
    if (!photo) return setState({status: 'idle'});
    let isReplaced = false;
    const read = async () => {
      const {uri} = await preparedPhoto(photo);
      const result = await readMrzOnPhone(uri);
      if (isReplaced) return;
      const phone = phoneReadFrom(result, latestHit());
      const {ms, ran} = result;
      setState(phone ? {status: 'read', phone, ms} : {status: 'unread', ran, ms});
    };
    setState({status: 'reading'});
    void read();
    return () => {
      isReplaced = true;
    };
  }, [photo]);
  return state;
}

export type CardReading = ReturnType<typeof useCardReading>;

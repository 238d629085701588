import {useNavigation} from '@react-navigation/native';
import {useEffect, useEffectEvent, useRef, useState} from 'react';
import {useAuthStore} from '../../core/session/session';
import type {TextKey} from '../../i18n';
import type {CardPhotos, CardSide} from '../capture/cardSides';
import {useCardCapture} from '../capture/useCardCapture';
import {isNoRealCard, useCardReading} from '../capture/useCardReading';
import {compareWithProfile} from '../cardRead/compareWithProfile';
import {isCheckingMember, updateInSession, useKYCStore} from '../kycStore';
import {preparedPhoto} from '../photos/identityPhotos';
import '../texts/document';
import {preloadFaceDetection, preloadTextRecognition} from '../../core/camera/visionBridge';
import {sendUpload, withdrawRefused} from '../uploads/identityUploads';
import {type DocumentTimings, documentRecord} from './documentRecord';

const SETTERS = {front: 'setFrontImage', back: 'setBackImage'} as const;

/** Runs the ID card step: takes, checks and sends the photos, then opens the next step. */
export function useDocumentStep(isRescan: boolean, isHelpOpen: boolean) {
  const navigation = useNavigation();
  // Photos belong to the verification that was open when the member came to this screen.
  const [sessionId] = useState(() => useKYCStore.getState().sessionId);
  const [profile] = useState(() => (isCheckingMember() ? null : useAuthStore.getState().user));
  const [note, setNote] = useState<TextKey | null>(null);
  const timings = useRef<DocumentTimings>({});
  const [openedAt] = useState(Date.now);
  const sent = useRef(new Set<string>());
  const recorded = useRef<CardPhotos>(null);

  const card = useCardCapture({
    photoFolder: sessionId ?? 'no-session',
    isPaused: isHelpOpen,
    onPhoto: (side, photo, framingMs) => {
      setNote(null);
      updateInSession(sessionId, check => check[SETTERS[side]](photo));
      timings.current[`${side}FramingMs`] = framingMs;
      void preparedPhoto(photo).then(({ms, bytes}) => {
        timings.current[`${side}PrepareMs`] = ms;
        if (bytes !== null) timings.current[`${side}Bytes`] = bytes;
      });
    },
    onPhotoRemoved: side => updateInSession(sessionId, check => check[SETTERS[side]]('')),
  });
  const {photos} = card;
  const reading = useCardReading({
    card,
    isInUse: photo => sent.current.has(photo),
    onRefused: () => setNote('kyc.doc.notGenuine'),
  });
  const {phone} = reading;
  if ('ms' in phone) timings.current.mrzReadMs = phone.ms;

  useEffect(() => {
    // The card reader is needed first. The selfie and the liveness check come next.
    const preparing = preloadTextRecognition().then(preloadFaceDetection);
    return () => void preparing.then(release => release());
  }, []);

  const send = (side: CardSide) => {
    const photo = photos[side];
    if (!photo || sent.current.has(photo)) return;
    sent.current.add(photo);
    sendUpload({kind: `doc-${side}`, sessionId, file: photo});
  };
  // Each photo is sent as soon as its check has ended. A refused one that must be retaken has been removed by then.
  const isChecked = (side: CardSide) => photos[side] !== null && !reading[side].isChecking;
  const [isFrontChecked, isBackChecked] = [isChecked('front'), isChecked('back')];
  useEffect(() => {
    if (isFrontChecked) send('front');
    if (isBackChecked) send('back');
  });

  const record = () => {
    recorded.current = photos;
    send('front');
    send('back');
    // The back is optional, so an earlier photo of it that was refused mustn't keep her from sending her check.
    if (!photos.back) withdrawRefused(sessionId, 'doc-back');
    timings.current.screenMs = Date.now() - openedAt;
    const data = documentRecord({
      photos,
      reading,
      profile,
      timings: {...timings.current},
      isRescan,
    });
    sendUpload({kind: 'doc-step', sessionId, data});
  };
  const match = phone.status === 'read' ? compareWithProfile(phone.phone.read, profile) : {};
  // The page has told her what is wrong, so she may have left to fetch her own card.
  const hasWarning =
    isNoRealCard(reading.front.answer) ||
    isNoRealCard(reading.back.answer) ||
    Object.values(match).includes(false);
  const recordIfDone = useEffectEvent(() => {
    if (photos.front && photos.back && !hasWarning && photos !== recorded.current) record();
  });
  // A member who stops here for today leaves with "Back", not with "Continue". She needn't take the photos again.
  useEffect(() => () => recordIfDone(), []);

  return {
    card,
    reading,
    profile,
    sessionId,
    isRescan,
    /** Why the last photo must be taken again, or that the front is still missing. */
    note: card.failure ? 'kyc.doc.captureFailed' : note,
    retake: (side: CardSide) => {
      setNote(null);
      card.retake(side);
    },
    startOver: () => {
      setNote(null);
      card.startOver();
    },
    proceed: () => {
      if (!photos.front) return setNote('kyc.doc.needFront');
      if (!navigation.isFocused()) return;
      setNote(null);
      record();
      if (isRescan && navigation.canGoBack()) navigation.goBack();
      else navigation.navigate('SelfieCapture');
    },
  };
}

export type DocumentStep = ReturnType<typeof useDocumentStep>;

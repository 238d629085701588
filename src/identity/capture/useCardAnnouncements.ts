import {useEffect, useRef} from 'react';
import {AccessibilityInfo} from 'react-native';
import {useT} from '../../i18n';
import type {LiveFrameCheck} from '../cardRead/photoChecks';
import '../texts/capture';
import {cardAdvice} from './cardAdvice';
import type {CardPhotos, CardSide} from './cardSides';

/** The advice may change with every frame, faster than a screen reader can say it. */
const ADVICE_EVERY_MS = 2000;

interface CardInView {
  side: CardSide;
  photos: CardPhotos;
  /** True while the camera looks for the card. */
  isFraming: boolean;
  isWaitingForTurn: boolean;
  frameCheck: LiveFrameCheck | null;
  secondsToTurn: number;
}

/** Tells a member who can't see the preview how to hold her card, what has been photographed, and when to turn it. */
export function useCardAnnouncements(card: CardInView) {
  const {side, photos, isFraming, secondsToTurn} = card;
  const {t, lang} = useT();
  const say = (text: string) => AccessibilityInfo.announceForAccessibility(text);

  const usual = t(side === 'front' ? 'kyc.doc.live.position' : 'kyc.doc.live.align');
  const advice = useRef('');
  advice.current = cardAdvice(card, t, lang) ?? usual;
  useEffect(() => {
    if (!isFraming) return;
    let lastSaid = '';
    const timer = setInterval(() => {
      if (advice.current !== lastSaid) say(advice.current);
      lastSaid = advice.current;
    }, ADVICE_EVERY_MS);
    return () => clearInterval(timer);
  }, [isFraming]);

  const announced = useRef(photos);
  useEffect(() => {
    const {front, back} = announced.current;
    announced.current = photos;
    if (photos.back && photos.back !== back) say(t('kyc.ui.backTaken'));
    else if (photos.front && photos.front !== front) {
      say(secondsToTurn ? t('kyc.ui.turnOver', {n: secondsToTurn}) : t('kyc.ui.frontTaken'));
    }
  }, [photos, secondsToTurn, t]);
}

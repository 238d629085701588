import type {Lang, Translate} from '../../i18n';
import type {LiveFrameCheck} from '../cardRead/photoChecks';
import '../texts/capture';
import type {CardSide} from './cardSides';

interface CardInView {
  side: CardSide;
  isWaitingForTurn: boolean;
  frameCheck: LiveFrameCheck | null;
}

/** Returns what the member should do for a good photo of her card; null if there is no advice. */
export function cardAdvice(
  {side, isWaitingForTurn, frameCheck}: CardInView,
  t: Translate,
  lang: Lang,
): string | null {
  if (isWaitingForTurn) return t(side === 'front' ? 'kyc.doc.live.showFront' : 'kyc.doc.live.showBack');
  if (!frameCheck) return null;
  // The server's own advice comes in English only.
  if (lang === 'en' && frameCheck.feedback) return frameCheck.feedback;
  if (!frameCheck.document_detected) return null;
  if (frameCheck.moire_detected) return t('kyc.doc.live.screen');
  if (frameCheck.glare_detected) return t('kyc.doc.live.glare');
  if (!frameCheck.edges_visible) return t('kyc.doc.live.edges');
  return t(frameCheck.text_readable ? 'kyc.doc.live.hold' : 'kyc.doc.live.sharp');
}

/** Returns a check's name and result for screen readers. The chip shows the result only by its colour. */
export const spokenCheckResult = (check: string, hasPassed: boolean, t: Translate) =>
  hasPassed ? check + t('nav.kit.passed') : t('kyc.ui.notYet', {check});

import type {LiveFrameCheck} from '../../identity';

/**
 * Returns how many good frames in a row are needed for the photo, judged by the latest frame; null if that one isn't
 * good. The photo is compared with a known card, so it needn't be as good as the one for verification.
 */
export function framesNeeded(frameCheck: LiveFrameCheck): number | null {
  const {document_detected, edges_visible, glare_detected, security_score} = frameCheck;
  if (!document_detected) return null;
  if (!glare_detected && edges_visible && security_score >= 0.4) return 3;
  if (!glare_detected && !edges_visible && security_score >= 0.5) return 5;
  return security_score >= 0.3 ? 7 : null;
}

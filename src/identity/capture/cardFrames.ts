import type {LiveFrameCheck} from '../cardRead/photoChecks';

/**
 * Returns how many good frames in a row are needed for the photo, judged by the latest one; null if that one
 * isn't good.
 */
export function framesNeeded(frameCheck: LiveFrameCheck): number | null {
  const {document_detected, edges_visible, text_readable, glare_detected, security_score} = frameCheck;
  if (!document_detected) return null;
  if (edges_visible && text_readable && !glare_detected && security_score >= 0.5) return 3;
  if (!(edges_visible || text_readable) || security_score < 0.55) return null;
  return glare_detected ? 8 : 5;
}

import type {LiveFrameCheck} from '../cardRead/photoChecks';

/** How many good frames in a row it takes for a photo, when this one is the latest; null for a frame that isn't good. */
export function framesNeeded(frame: LiveFrameCheck): number | null {
  const {document_detected, edges_visible, text_readable, glare_detected, security_score} = frame;
  if (!document_detected) return null;
  if (edges_visible && text_readable && !glare_detected && security_score >= 0.5) return 3;
  if (!(edges_visible || text_readable) || security_score < 0.55) return null;
  return glare_detected ? 8 : 5;
}

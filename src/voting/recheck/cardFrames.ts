import type {LiveFrameCheck} from '../../identity';

/**
 * How many good frames in a row take the photo before a ballot, when this one is the latest; null for a frame
 * that isn't good. This photo is compared with a known card, so that it needn't be as good as a first one.
 */
export function framesNeeded(frame: LiveFrameCheck): number | null {
  const {document_detected, edges_visible, glare_detected, security_score} = frame;
  if (!document_detected) return null;
  if (!glare_detected && edges_visible && security_score >= 0.4) return 3;
  if (!glare_detected && !edges_visible && security_score >= 0.5) return 5;
  return security_score >= 0.3 ? 7 : null;
}

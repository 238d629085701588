import {useState} from 'react';
import {visionAvailable} from '../core/camera/visionBridge';
import {LegacyLivenessFlow} from './byServer/LegacyLivenessFlow';
import {LivenessV3} from './onPhone/LivenessV3';

/** The fourth step of the identity check. The phone judges the moves; where it can't, the server does. */
export function LivenessScreen() {
  const [isByServer, setIsByServer] = useState(!visionAvailable);
  if (isByServer) return <LegacyLivenessFlow />;
  return <LivenessV3 onVisionUnavailable={() => setIsByServer(true)} />;
}

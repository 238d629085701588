import {useState} from 'react';
import {visionAvailable} from '../core/camera/visionBridge';
import {ServerCheckScreen} from './byServer/ServerCheckScreen';
import {PhoneCheckScreen} from './onPhone/PhoneCheckScreen';

/** The fourth step of the identity check. The phone judges the moves, or else the server. */
export function LivenessScreen() {
  const [isByServer, setIsByServer] = useState(!visionAvailable);
  if (isByServer) return <ServerCheckScreen />;
  return <PhoneCheckScreen onVisionUnavailable={() => setIsByServer(true)} />;
}

import {type FaceDetection, largestFace} from '../../core/camera/visionBridge';

/** What keeps the camera from taking the photo, or "ok". */
export type FaceHint = 'none' | 'many' | 'far' | 'turn' | 'eyes' | 'ok';

const ANOTHER_FACE = 0.35;
const CLOSE_ENOUGH = 0.26;
const STRAIGHT_DEGREES = 20;
const EYES_OPEN = 0.35;

export function faceHint(detection: FaceDetection): FaceHint {
  const face = largestFace(detection);
  if (!face) return 'none';
  const area = face.width * face.height;
  const others = detection.faces.filter(other => other !== face);
  if (others.some(({width, height}) => width * height > ANOTHER_FACE * area)) return 'many';
  if (face.width < CLOSE_ENOUGH * detection.imageWidth) return 'far';
  if (Math.abs(face.yaw) > STRAIGHT_DEGREES || Math.abs(face.pitch) > STRAIGHT_DEGREES) return 'turn';
  const eyes = [face.leftEyeOpen, face.rightEyeOpen];
  return eyes.every(open => typeof open === 'number' && open < EYES_OPEN) ? 'eyes' : 'ok';
}

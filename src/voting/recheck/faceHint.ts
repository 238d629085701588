import {type FaceDetection, largestFace} from '../../core/camera/visionBridge';

/** What keeps the camera from taking the photo, or "ok". */
export type FaceHint = 'none' | 'many' | 'far' | 'turn' | 'eyes' | 'ok';

/** As a share of the largest face's area. Smaller faces are people in the background. */
const MIN_OTHER_FACE_AREA = 0.35;
/** As a share of the picture's width. A smaller face is too far away. */
const MIN_FACE_WIDTH = 0.26;
/** A wider picture counts as one of this shape: on a tablet in landscape, a face in the oval takes up little of the width. */
const WIDEST_SHAPE = 1.5;
const MAX_TURN_DEGREES = 20;
const MIN_EYE_OPENNESS = 0.35;

export function faceHint(detection: FaceDetection): FaceHint {
  const face = largestFace(detection);
  if (!face) return 'none';
  const area = face.width * face.height;
  const others = detection.faces.filter(other => other !== face);
  if (others.some(({width, height}) => width * height > MIN_OTHER_FACE_AREA * area)) return 'many';
  const width = Math.min(detection.imageWidth, WIDEST_SHAPE * detection.imageHeight);
  if (face.width < MIN_FACE_WIDTH * width) return 'far';
  if (Math.abs(face.yaw) > MAX_TURN_DEGREES || Math.abs(face.pitch) > MAX_TURN_DEGREES) return 'turn';
  const eyes = [face.leftEyeOpen, face.rightEyeOpen];
  return eyes.every(open => typeof open === 'number' && open < MIN_EYE_OPENNESS) ? 'eyes' : 'ok';
}

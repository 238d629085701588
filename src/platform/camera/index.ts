/** What screens need of the phone's cameras. */
export {Camera, type CameraHandle} from './Camera';
export {CameraError} from './CameraError';
export type {CameraAccess} from './cameraAccess';
export type {VideoFormat} from './openCamera';
export type {Recording} from './recordVideo';
export type {Picture} from './takePicture';
export {useCameraAccess} from './useCameraAccess';

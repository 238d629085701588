import {Camera} from '../../platform/camera';
import type {CardCapture} from './useCardCapture';

/** The preview in which the card is looked for. It fills its place; guides lie over it. */
export const CardCamera = ({card}: {card: CardCapture}) => (
  <Camera
    ref={card.cameraRef}
    side="back"
    active={card.isLive}
    onReady={() => card.setIsCameraTaken(false)}
    onError={() => card.setIsCameraTaken(true)}
  />
);

import {Preview} from '../../core/camera/Preview';
import type {CardCapture} from './useCardCapture';

/** The preview in which the card is looked for. It fills its place; guides lie over it. */
export const CardCamera = ({card}: {card: CardCapture}) => (
  <Preview ref={card.cameraRef} side="back" active={card.isLive} />
);

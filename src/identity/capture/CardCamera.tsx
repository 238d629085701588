import {Preview} from '../../core/camera/Preview';
import type {CardCapture} from './useCardCapture';

/** Shows the back camera's preview, filling its parent. Screens draw their guides over it. */
export const CardCamera = ({card}: {card: CardCapture}) => (
  <Preview ref={card.cameraRef} side="back" active={card.isLive} />
);

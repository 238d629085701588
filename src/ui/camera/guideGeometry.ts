import type {ViewStyle} from 'react-native';

/** Positions and shapes of the guides over a camera preview, in points of the overlay that draws them. */

export interface Rectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

interface Overlay {
  width: number;
  height: number;
}

/** The width of an ID card divided by its height (ID-1, the format of bank cards). */
export const CARD_SHAPE = 1.586;

/** Limits the width of a 4:3 preview. At full width, it would be higher than the screen of a phone in landscape. */
export const WHOLE_IN_VIEW = {width: '100%', maxWidth: '100vh', alignSelf: 'center'} as unknown as ViewStyle;

/**
 * The usual frame is `width` wide. In a tablet's wider picture, it takes up a `share` of the width instead, because the app
 * can't read a card that is small in the picture.
 */
const FRAME = {width: 320, share: 0.75};

/** Returns where the frame for a card is. `room` stays free above and below it, even if the frame gets small. */
export function cardRectangle(overlay: Overlay, centerY = 0.48, frameWidth?: number, room = 0): Rectangle {
  const maxWidth = room ? Math.max(0, overlay.height - 2 * room) * CARD_SHAPE : Infinity;
  const usual = Math.min(Math.max(FRAME.width, FRAME.share * overlay.width), Math.max(0, overlay.width - 40));
  const width = Math.min(maxWidth, frameWidth ?? usual);
  const height = width / CARD_SHAPE;
  const y = Math.max(room, overlay.height * centerY - height / 2);
  return {x: (overlay.width - width) / 2, y, width, height};
}

/** Returns the path of the whole overlay. With the even-odd fill rule, a shape added to the path becomes a hole. */
export const overlayPath = ({width, height}: Overlay) => `M0 0h${width}v${height}h${-width}z`;

/** Returns the path of a rounded rectangle. In a small box the radius is smaller. */
export function roundedPath({x, y, width, height}: Rectangle, radius: number) {
  const r = Math.min(radius, width / 2, height / 2);
  const across = width - 2 * r;
  const down = height - 2 * r;
  const corner = (dx: number, dy: number) => `a${r} ${r} 0 0 1 ${dx} ${dy}`;
  return `M${x + r} ${y}h${across}${corner(r, r)}v${down}${corner(-r, r)}h${-across}${corner(-r, -r)}v${-down}${corner(r, -r)}z`;
}

/** Returns the path of the four corner marks, a little outside the card. */
export function cornerArms({x, y, width, height}: Rectangle) {
  const [left, top, right, bottom] = [x - 4, y - 4, x + width + 4, y + height + 4];
  const arc = (toX: number, toY: number) => `A10 10 0 0 1 ${toX} ${toY}`;
  return [
    `M${left} ${top + 36}V${top + 10}${arc(left + 10, top)}H${left + 36}`,
    `M${right - 36} ${top}H${right - 10}${arc(right, top + 10)}V${top + 36}`,
    `M${right} ${bottom - 36}V${bottom - 10}${arc(right - 10, bottom)}H${right - 36}`,
    `M${left + 36} ${bottom}H${left + 10}${arc(left, bottom - 10)}V${bottom - 36}`,
  ].join('');
}

export function ovalPath(cx: number, cy: number, rx: number, ry: number) {
  const half = (toX: number) => `A${rx} ${ry} 0 0 1 ${toX} ${cy}`;
  return `M${cx - rx} ${cy}${half(cx + rx)}${half(cx - rx)}z`;
}

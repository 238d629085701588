import type {ViewStyle} from 'react-native';

/** Where the guides over a camera preview lie, in the points of the overlay that draws them. */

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

/** Width to height of an ID-1 card. */
export const CARD_SHAPE = 1.586;

/** For a preview of 4 to 3: on a phone held sideways it becomes smaller, not higher than the phone. */
export const WHOLE_IN_VIEW = {width: '100%', maxWidth: '100vh', alignSelf: 'center'} as unknown as ViewStyle;

/** `room` stays free above and below the card, whatever that costs of its size. */
export function cardRectangle(overlay: Overlay, centerY = 0.48, frameWidth?: number, room = 0): Rectangle {
  const most = room ? Math.max(0, overlay.height - 2 * room) * CARD_SHAPE : Infinity;
  const width = Math.min(most, frameWidth ?? Math.min(320, Math.max(0, overlay.width - 40)));
  const height = width / CARD_SHAPE;
  const y = Math.max(room, overlay.height * centerY - height / 2);
  return {x: (overlay.width - width) / 2, y, width, height};
}

/** The whole overlay, to be filled by the even-odd rule with a hole drawn after it. */
export const overlayPath = ({width, height}: Overlay) => `M0 0h${width}v${height}h${-width}z`;

/** A rounded rectangle; no corner is rounder than the box allows. */
export function roundedPath({x, y, width, height}: Rectangle, radius: number) {
  const r = Math.min(radius, width / 2, height / 2);
  const across = width - 2 * r;
  const down = height - 2 * r;
  const corner = (dx: number, dy: number) => `a${r} ${r} 0 0 1 ${dx} ${dy}`;
  return `M${x + r} ${y}h${across}${corner(r, r)}v${down}${corner(-r, r)}h${-across}${corner(-r, -r)}v${-down}${corner(r, -r)}z`;
}

/** Four arms around the corners of a card, a little outside of it. */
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

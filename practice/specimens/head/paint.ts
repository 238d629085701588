import type {Vector3} from 'three';
import {EYE, EYE_WIDTH, lidEdge, smile} from './face';
import type {Looks} from './people';

/** The skin's texture is a square picture around the nose, as seen from the front. Points are in decimetres. */
const [TEXTURE_PIXELS, TEXTURE_DECIMETRES, TEXTURE_CENTRE_Y] = [1024, 2.4, -0.1];

/** Returns which place of the skin's texture covers a point, from 0 to 1 across and up. */
export function uvAt({x, y, z}: Vector3): [number, number] {
  // Points behind the face take their colour from further out. Otherwise, the face would show again at the ears.
  const outwards = 1 + Math.max(0, 0.25 - z) * 2;
  return [(x * outwards) / TEXTURE_DECIMETRES + 0.5, (y - TEXTURE_CENTRE_Y) / TEXTURE_DECIMETRES + 0.5];
}

/** Returns a corner of the texture, which is plain skin. It covers the parts that the texture doesn't show. */
export function uvOfPlainSkin(): [number, number] {
  return [0.02, 0.02];
}

function newContext(width: number, height: number): CanvasRenderingContext2D {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, {width, height});
  const context = canvas.getContext('2d');
  if (!context) throw new Error('This browser cannot paint the head');
  return context;
}

/** Paints the skin's texture: in decimetres, with y upwards, once for each half of the face. */
export function paintSkin(looks: Looks): HTMLCanvasElement {
  const context = newContext(TEXTURE_PIXELS, TEXTURE_PIXELS);
  const {canvas} = context;
  context.fillStyle = looks.skin;
  context.fillRect(0, 0, TEXTURE_PIXELS, TEXTURE_PIXELS);
  const paintSoftSpot = (colour: string, x: number, y: number, wide: number, high: number) => {
    context.save();
    context.translate(x, y);
    context.scale(wide, high);
    const light = context.createRadialGradient(0, 0, 0, 0, 0, 1);
    light.addColorStop(0, colour);
    light.addColorStop(1, `${colour.slice(0, 7)}00`);
    context.fillStyle = light;
    context.fillRect(-1, -1, 2, 2);
    context.restore();
  };
  for (const side of [1, -1]) {
    context.setTransform(
      (TEXTURE_PIXELS / TEXTURE_DECIMETRES) * side,
      0,
      0,
      -TEXTURE_PIXELS / TEXTURE_DECIMETRES,
      TEXTURE_PIXELS / 2,
      TEXTURE_PIXELS / 2 + (TEXTURE_CENTRE_Y * TEXTURE_PIXELS) / TEXTURE_DECIMETRES,
    );
    paintSoftSpot('#a0402822', 0.4, -0.3, 0.26, 0.2); // warm cheeks
    paintSoftSpot('#1a080450', EYE.x, 0.02, 0.25, 0.15); // deep eyes
    paintSoftSpot('#ffd9b028', 0.1, 0.5, 0.5, 0.3); // forehead
    paintSoftSpot('#ffd9b020', 0, -0.2, 0.09, 0.35); // nose
    paintSoftSpot('#140503a0', 0.07 * looks.noseWidth, -0.505, 0.05, 0.03); // nostril
    if (looks.beard) {
      paintSoftSpot(`${looks.hair}50`, 0.1, -1, 0.35, 0.25);
      paintSoftSpot(`${looks.hair}40`, 0.45, -0.75, 0.25, 0.5);
      paintSoftSpot(`${looks.hair}60`, 0.1, -0.57, 0.2, 0.06);
    }
    paintScalp(context, looks);
    paintLips(context, looks);
    paintBrow(context, looks);
    paintLashes(context);
  }
  return canvas;
}

/** A shadow of short hair softens the hairline. */
function paintScalp(context: CanvasRenderingContext2D, {hair}: Looks): void {
  context.fillStyle = hair;
  context.filter = 'blur(9px)';
  context.beginPath();
  const line = [
    [-0.1, 0.73],
    [0.15, 0.72],
    [0.3, 0.67],
    [0.5, 0.56],
    [0.6, 0.44],
    [0.66, 0.32],
    [0.7, 0.12],
  ] as const;
  for (const [x, y] of [...line, [1.3, 0.1], [1.3, 1.3], [-0.1, 1.3]] as const) context.lineTo(x, y);
  context.fill();
  context.filter = 'none';
}

function paintLips(context: CanvasRenderingContext2D, {lips, lipHeight}: Looks): void {
  context.fillStyle = lips;
  context.filter = 'blur(2px)';
  context.beginPath();
  context.moveTo(-0.01, -0.7 + 0.075 * lipHeight);
  context.quadraticCurveTo(0.05, -0.7 + 0.115 * lipHeight, 0.09, -0.7 + 0.1 * lipHeight);
  context.quadraticCurveTo(0.18, -0.7 + 0.075 * lipHeight, 0.255, smile(0.255) - 0.7);
  context.quadraticCurveTo(0.16, -0.7 - 0.135 * lipHeight, -0.01, -0.7 - 0.14 * lipHeight);
  context.fill();
  context.strokeStyle = '#2a0d0aa0';
  context.lineWidth = 0.012;
  context.beginPath();
  context.moveTo(-0.01, -0.7);
  context.quadraticCurveTo(0.14, -0.7, 0.265, smile(0.265) - 0.7);
  context.stroke();
  context.filter = 'none';
}

function paintBrow(context: CanvasRenderingContext2D, {hair, browHeight}: Looks): void {
  context.strokeStyle = hair;
  context.lineWidth = 0.006;
  context.globalAlpha = 0.6;
  for (let i = 0; i < 240; i++) {
    const along = i / 240;
    const x = 0.13 + along * 0.38;
    const arch = 0.21 + 0.065 * Math.sin(along * 2.4) - 0.03 * along;
    const thick = 0.035 * browHeight * Math.min(1, along * 6 + 0.5) * (1 - along ** 3 * 0.8);
    const y = arch + (((i * 0.618) % 1) - 0.5) * thick * 2;
    context.beginPath();
    context.moveTo(x, y);
    context.lineTo(x + 0.03, y + 0.018 - along * 0.03);
    context.stroke();
  }
  context.globalAlpha = 1;
}

function paintLashes(context: CanvasRenderingContext2D): void {
  const line = (lid: 'upper' | 'lower', lift: number, width: number, colour: string) => {
    Object.assign(context, {strokeStyle: colour, lineWidth: width});
    context.beginPath();
    for (let across = -1; across <= 1; across += 1 / 16) {
      context.lineTo(EYE.x + across * EYE_WIDTH, EYE.y + lidEdge(lid, across) + lift);
    }
    context.stroke();
  };
  line('upper', 0.004, 0.022, '#0d0605f0');
  line('lower', 0, 0.01, '#1a0c0a90');
  line('upper', 0.04, 0.01, '#1a0a0780'); // the lid's fold
}

/** Paints the picture that goes once around the eyeball. The pupil is at a quarter of its width. */
export function paintEye(): HTMLCanvasElement {
  const context = newContext(512, 256);
  const white = context.createRadialGradient(128, 128, 20, 128, 128, 90);
  white.addColorStop(0, '#e9e2da');
  white.addColorStop(1, '#a58f83');
  context.fillStyle = white;
  context.fillRect(0, 0, 512, 256);
  const disc = (colour: string, size: number, x = 128, y = 128) => {
    context.fillStyle = colour;
    context.beginPath();
    context.arc(x, y, size, 0, 7);
    context.fill();
  };
  disc('#1d100b', 37);
  disc('#41251a', 32);
  disc('#0a0505', 15);
  disc('#ffffffd0', 5, 139, 115);
  // The upper lid and its lashes shade the eye.
  const shade = context.createLinearGradient(0, 84, 0, 124);
  shade.addColorStop(0, '#1a0c08d0');
  shade.addColorStop(1, '#1a0c0800');
  context.fillStyle = shade;
  context.fillRect(0, 0, 512, 124);
  return context.canvas;
}

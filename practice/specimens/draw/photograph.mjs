import {between, pick, wholeNumber} from './random.mjs';

/** The limits for each fault of a photo, by level. */
const levels = {
  easy: {tilt: 1.5, lean: 0.01, blur: [0.3, 0.7], shade: 0.15, glare: 0, noise: 3, quality: 0.8},
  middling: {tilt: 5, lean: 0.04, blur: [0.6, 1.5], shade: 0.4, glare: 0.25, noise: 6, quality: 0.65},
  hard: {tilt: 9, lean: 0.1, blur: [2.2, 4], shade: 0.8, glare: 0.7, noise: 16, quality: 0.4},
};

export function photoFaults(level) {
  const limits = levels[level];
  const width = pick([1600, 1280]);
  return {
    width,
    height: Math.round(width * between(0.66, 0.75)),
    cover: between(0.75, 0.87),
    tilt: (between(-limits.tilt, limits.tilt) * Math.PI) / 180,
    lean: [between(-limits.lean, limits.lean), between(-limits.lean, limits.lean)],
    shift: [between(-0.04, 0.04), between(-0.04, 0.04)],
    blur: (between(...limits.blur) * width) / 1600,
    smear: between(0, limits.blur[1]) * (width / 1600),
    smearAngle: between(0, Math.PI),
    shade: between(0, limits.shade),
    shadeAngle: between(0, 2 * Math.PI),
    glare: between(0, limits.glare),
    glareAt: [between(0.1, 0.9), between(0.1, 0.9)],
    light: between(0.75, 1.08),
    warmth: between(-0.08, 0.08),
    noise: between(0.5, 1) * limits.noise,
    thumb: pick([-1, 0, 1]),
    skin: pick(['#5a3a28', '#7a5238', '#3f291d']),
    quality: limits.quality,
    seed: wholeNumber(1, 1e9),
  };
}

/** Runs in a page: photographs the card on a table with a poor camera, and returns a JPEG in Base64. */
export async function photograph({svg, under, f, maxBytes}) {
  const load = async source => {
    const image = new Image();
    image.src = `data:image/svg+xml,${encodeURIComponent(source)}`;
    await image.decode();
    return image;
  };
  const image = await load(svg);
  const sheet = new OffscreenCanvas(image.width, image.height).getContext('2d', {willReadFrequently: true});
  sheet.drawImage(image, 0, 0);
  const card = sheet.getImageData(0, 0, image.width, image.height);
  const canvas = new OffscreenCanvas(f.width, f.height);
  const paint = canvas.getContext('2d', {willReadFrequently: true});
  paint.drawImage(await load(under), 0, 0);
  const photo = paint.getImageData(0, 0, f.width, f.height);

  let a = f.seed;
  const random = () => {
    a = (Math.imul(a, 1664525) + 1013904223) >>> 0;
    return a / 4294967296;
  };
  const [cos, sin] = [Math.cos(f.tilt), Math.sin(f.tilt)];
  const perPixel = card.width / (f.width * f.cover);
  for (let y = 0; y < f.height; y++) {
    for (let x = 0; x < f.width; x++) {
      const dx = x - f.width * (0.5 + f.shift[0]);
      const dy = y - f.height * (0.5 + f.shift[1]);
      const depth = 1 + (f.lean[0] * dx + f.lean[1] * dy) / (f.width / 2);
      const u = ((cos * dx + sin * dy) / depth) * perPixel + card.width / 2;
      const v = ((cos * dy - sin * dx) / depth) * perPixel + card.height / 2;
      const to = (y * f.width + x) * 4;
      const inside = u >= 0 && v >= 0 && u < card.width - 1 && v < card.height - 1;
      if (!inside) continue;
      const [i, j] = [Math.floor(u), Math.floor(v)];
      const [s, t] = [u - i, v - j];
      for (let c = 0; c < 3; c++) {
        const at = (j * card.width + i) * 4 + c;
        photo.data[to + c] =
          (card.data[at] * (1 - s) + card.data[at + 4] * s) * (1 - t) +
          (card.data[at + card.width * 4] * (1 - s) + card.data[at + card.width * 4 + 4] * s) * t;
      }
    }
  }
  paint.putImageData(photo, 0, 0);
  if (f.thumb) {
    // holding the card at its side, above the code lines
    paint.fillStyle = f.skin;
    paint.beginPath();
    paint.ellipse(
      f.width * (0.5 + f.shift[0] + f.thumb * f.cover * 0.53),
      f.height * 0.4,
      f.width * 0.07,
      f.width * 0.03,
      f.thumb * -0.3,
      0,
      7,
    );
    paint.fill();
  }

  const copy = new OffscreenCanvas(f.width, f.height);
  copy.getContext('2d').drawImage(canvas, 0, 0);
  for (let i = 1; i <= 4; i++) {
    // a moving hand
    paint.globalAlpha = 1 / (i + 1);
    paint.drawImage(
      copy,
      Math.cos(f.smearAngle) * f.smear * (i / 2),
      Math.sin(f.smearAngle) * f.smear * (i / 2),
    );
  }
  paint.globalAlpha = 1;
  copy.getContext('2d').drawImage(canvas, 0, 0);
  paint.filter = `blur(${f.blur}px)`;
  paint.drawImage(copy, 0, 0);
  paint.filter = 'none';

  const seen = paint.getImageData(0, 0, f.width, f.height);
  for (let y = 0, at = 0; y < f.height; y++) {
    for (let x = 0; x < f.width; x++, at += 4) {
      const [px, py] = [x / f.width - 0.5, y / f.height - 0.5];
      const light =
        f.light * (1 + f.shade * 1.4 * (px * Math.cos(f.shadeAngle) + py * Math.sin(f.shadeAngle)));
      const far = ((x / f.width - f.glareAt[0]) ** 2 + (y / f.height - f.glareAt[1]) ** 2) / 0.02;
      const glare = 255 * f.glare * Math.exp(-far);
      const noise = (random() + random() + random() - 1.5) * 2 * f.noise;
      for (let c = 0; c < 3; c++)
        seen.data[at + c] = seen.data[at + c] * light * (1 + f.warmth * (c - 1)) + glare + noise;
    }
  }
  paint.putImageData(seen, 0, 0);
  if (f.noise > 2) {
    // phones smooth their noise
    copy.getContext('2d').drawImage(canvas, 0, 0);
    paint.filter = 'blur(0.6px)';
    paint.drawImage(copy, 0, 0);
    paint.filter = 'none';
  }

  let jpeg;
  for (let quality = f.quality; quality > 0.1; quality -= 0.05) {
    jpeg = await canvas.convertToBlob({type: 'image/jpeg', quality});
    if (jpeg.size <= maxBytes) break;
  }
  const bytes = new Uint8Array(await jpeg.arrayBuffer());
  let binary = '';
  for (let i = 0; i < bytes.length; i += 32768)
    binary += String.fromCharCode(...bytes.subarray(i, i + 32768));
  return btoa(binary);
}

import {between, pick, wholeNumber} from './random.mjs';

/** How large the faults of a photo can be, by level. */
const levels = {
  easy: {tilt: 1.5, perspective: 0.01, blur: [0.3, 0.7], shade: 0.15, glare: 0, noise: 3, quality: 0.8},
  middling: {tilt: 5, perspective: 0.04, blur: [0.6, 1.5], shade: 0.4, glare: 0.25, noise: 6, quality: 0.65},
  hard: {tilt: 9, perspective: 0.1, blur: [2.2, 4], shade: 0.8, glare: 0.7, noise: 16, quality: 0.4},
};

export function photoSettings(level) {
  const limits = levels[level];
  const width = pick([1600, 1280]);
  return {
    width,
    height: Math.round(width * between(0.66, 0.75)),
    cover: between(0.75, 0.87),
    tilt: (between(-limits.tilt, limits.tilt) * Math.PI) / 180,
    perspective: [
      between(-limits.perspective, limits.perspective),
      between(-limits.perspective, limits.perspective),
    ],
    shift: [between(-0.04, 0.04), between(-0.04, 0.04)],
    blur: (between(...limits.blur) * width) / 1600,
    motionBlur: between(0, limits.blur[1]) * (width / 1600),
    motionAngle: between(0, Math.PI),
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

/** Runs in a page. Draws the card on a table as a poor camera would see them, and returns a JPEG in Base64. */
export async function photograph({cardSvg, tableSvg, settings, maxBytes}) {
  const load = async source => {
    const image = new Image();
    image.src = `data:image/svg+xml,${encodeURIComponent(source)}`;
    await image.decode();
    return image;
  };
  const image = await load(cardSvg);
  const drawing = new OffscreenCanvas(image.width, image.height).getContext('2d', {willReadFrequently: true});
  drawing.drawImage(image, 0, 0);
  const card = drawing.getImageData(0, 0, image.width, image.height);
  const canvas = new OffscreenCanvas(settings.width, settings.height);
  const context = canvas.getContext('2d', {willReadFrequently: true});
  context.drawImage(await load(tableSvg), 0, 0);
  const photo = context.getImageData(0, 0, settings.width, settings.height);

  let a = settings.seed;
  const random = () => {
    a = (Math.imul(a, 1664525) + 1013904223) >>> 0;
    return a / 4294967296;
  };
  const [cos, sin] = [Math.cos(settings.tilt), Math.sin(settings.tilt)];
  const perPixel = card.width / (settings.width * settings.cover);
  for (let y = 0; y < settings.height; y++) {
    for (let x = 0; x < settings.width; x++) {
      const dx = x - settings.width * (0.5 + settings.shift[0]);
      const dy = y - settings.height * (0.5 + settings.shift[1]);
      const depth = 1 + (settings.perspective[0] * dx + settings.perspective[1] * dy) / (settings.width / 2);
      const u = ((cos * dx + sin * dy) / depth) * perPixel + card.width / 2;
      const v = ((cos * dy - sin * dx) / depth) * perPixel + card.height / 2;
      const to = (y * settings.width + x) * 4;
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
  context.putImageData(photo, 0, 0);
  if (settings.thumb) {
    // The thumb that holds the card covers its side, above the code lines.
    context.fillStyle = settings.skin;
    context.beginPath();
    context.ellipse(
      settings.width * (0.5 + settings.shift[0] + settings.thumb * settings.cover * 0.53),
      settings.height * 0.4,
      settings.width * 0.07,
      settings.width * 0.03,
      settings.thumb * -0.3,
      0,
      7,
    );
    context.fill();
  }

  const copy = new OffscreenCanvas(settings.width, settings.height);
  copy.getContext('2d').drawImage(canvas, 0, 0);
  for (let i = 1; i <= 4; i++) {
    // Motion blur: copies of the photo, each shifted a little further.
    context.globalAlpha = 1 / (i + 1);
    context.drawImage(
      copy,
      Math.cos(settings.motionAngle) * settings.motionBlur * (i / 2),
      Math.sin(settings.motionAngle) * settings.motionBlur * (i / 2),
    );
  }
  context.globalAlpha = 1;
  copy.getContext('2d').drawImage(canvas, 0, 0);
  context.filter = `blur(${settings.blur}px)`;
  context.drawImage(copy, 0, 0);
  context.filter = 'none';

  const pixels = context.getImageData(0, 0, settings.width, settings.height);
  for (let y = 0, at = 0; y < settings.height; y++) {
    for (let x = 0; x < settings.width; x++, at += 4) {
      const [px, py] = [x / settings.width - 0.5, y / settings.height - 0.5];
      const light =
        settings.light *
        (1 +
          settings.shade * 1.4 * (px * Math.cos(settings.shadeAngle) + py * Math.sin(settings.shadeAngle)));
      const distance =
        ((x / settings.width - settings.glareAt[0]) ** 2 + (y / settings.height - settings.glareAt[1]) ** 2) /
        0.02;
      const glare = 255 * settings.glare * Math.exp(-distance);
      const noise = (random() + random() + random() - 1.5) * 2 * settings.noise;
      for (let c = 0; c < 3; c++)
        pixels.data[at + c] = pixels.data[at + c] * light * (1 + settings.warmth * (c - 1)) + glare + noise;
    }
  }
  context.putImageData(pixels, 0, 0);
  if (settings.noise > 2) {
    // Phones smooth a noisy picture.
    copy.getContext('2d').drawImage(canvas, 0, 0);
    context.filter = 'blur(0.6px)';
    context.drawImage(copy, 0, 0);
    context.filter = 'none';
  }

  let jpeg;
  for (let quality = settings.quality; quality > 0.1; quality -= 0.05) {
    jpeg = await canvas.convertToBlob({type: 'image/jpeg', quality});
    if (jpeg.size <= maxBytes) break;
  }
  const bytes = new Uint8Array(await jpeg.arrayBuffer());
  let binary = '';
  for (let i = 0; i < bytes.length; i += 32768)
    binary += String.fromCharCode(...bytes.subarray(i, i + 32768));
  return btoa(binary);
}

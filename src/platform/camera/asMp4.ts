/**
 * The formats to record in, the best first. The servers take mp4, which not every browser records; the others can be
 * converted.
 */
const TYPES = [
  'video/mp4',
  'video/webm;codecs=h264',
  'video/webm;codecs=vp9',
  'video/webm;codecs=vp8',
  'video/webm',
];

/** A format that needs no video chip. On some phones, the chip fails at formats that the browser claims to record. */
const WITHOUT_CHIP = 'video/webm;codecs=vp8';
let chipFails = false;

/**
 * Call this when a recording has failed by itself. If it used the phone's video chip, the next one does without. If it
 * didn't, the next one uses the chip again.
 */
export function noteFailure(type: string): void {
  chipFails = !type.startsWith(WITHOUT_CHIP);
}

/**
 * Returns the format to record in. It names an audio codec only if there is sound: Firefox would wait for it for ever.
 */
export const recordingType = (sound: boolean) =>
  (chipFails ? [WITHOUT_CHIP, ...TYPES] : TYPES)
    .map(type => (sound && type.includes('codecs') ? `${type},opus` : type))
    .find(type => MediaRecorder.isTypeSupported(type));

/** Returns the recording as an mp4 file. Picture and sound aren't encoded again, so this takes only a moment. */
export async function asMp4(recorded: Blob): Promise<Blob> {
  if (recorded.type.startsWith('video/mp4')) return recorded;
  const {ALL_FORMATS, BlobSource, BufferTarget, Conversion, Input, Mp4OutputFormat, Output} = await import(
    'mediabunny'
  );
  const target = new BufferTarget();
  const conversion = await Conversion.init({
    input: new Input({source: new BlobSource(recorded), formats: ALL_FORMATS}),
    output: new Output({format: new Mp4OutputFormat(), target}),
  });
  if (!conversion.isValid || conversion.discardedTracks.length)
    throw new Error('This recording fits no mp4.');
  await conversion.execute();
  return new Blob([target.buffer!], {type: 'video/mp4'});
}

/** Not every browser records mp4, which is what the servers take; each of these can be repacked as one. */
const TYPES = [
  'video/mp4',
  'video/webm;codecs=h264',
  'video/webm;codecs=vp9',
  'video/webm;codecs=vp8',
  'video/webm',
];

/** Packed without the phone's own chip, which on some phones fails at what the browser says it can record. */
const WITHOUT_CHIP = 'video/webm;codecs=vp8';
let chipFails = false;

/** After a recording that failed by itself the next one is packed the other way. */
export function noteFailure(type: string): void {
  chipFails = !type.startsWith(WITHOUT_CHIP);
}

/** A recorder that is promised a sound which never comes may wait for it for ever. */
export const recordedType = (sound: boolean) =>
  (chipFails ? [WITHOUT_CHIP, ...TYPES] : TYPES)
    .map(type => (sound && type.includes('codecs') ? `${type},opus` : type))
    .find(type => MediaRecorder.isTypeSupported(type));

/** The recording as an mp4 file. Its picture and sound stay as they were packed, so this takes a moment only. */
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

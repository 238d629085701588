const SILENCE_DB = -100;

let measured: {track: MediaStreamTrack; analyser: AnalyserNode} | null = null;

/** Makes `microphoneLevel` measure this microphone, until the returned function is called. */
export function measureLevel(microphone: MediaStream): () => void {
  const context = new AudioContext();
  const analyser = new AnalyserNode(context);
  context.createMediaStreamSource(microphone).connect(analyser);
  const entry = {track: microphone.getAudioTracks()[0]!, analyser};
  measured = entry;
  return () => {
    if (measured === entry) measured = null;
    void context.close();
  };
}

/** Returns how loud it is at the microphone that records, in decibels; null when none does. */
export function microphoneLevel(): number | null {
  if (measured?.analyser.context.state !== 'running') return null;
  if (measured.track.muted) return SILENCE_DB;
  const samples = new Float32Array(measured.analyser.fftSize);
  measured.analyser.getFloatTimeDomainData(samples);
  const power = samples.reduce((sum, sample) => sum + sample * sample, 0) / samples.length;
  return Math.max(SILENCE_DB, 10 * Math.log10(power));
}

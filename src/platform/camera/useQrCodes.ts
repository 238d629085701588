import {type RefObject, useEffect, useEffectEvent} from 'react';

const MS_BETWEEN_LOOKS = 120;
/** A code that fills a quarter of the picture is still read at this width. */
const WIDTH = 800;

/** Looks for QR codes in a playing preview and tells the texts of all that it sees at once. */
export function useQrCodes(
  preview: RefObject<HTMLVideoElement | null>,
  isPlaying: boolean,
  onCodes?: (texts: string[]) => void,
): void {
  const isWanted = isPlaying && onCodes !== undefined;
  const tell = useEffectEvent((texts: string[]) => onCodes?.(texts));

  useEffect(() => {
    if (!isWanted) return;
    const reader = new Worker(new URL('./qrCodes.worker.ts', import.meta.url), {type: 'module'});
    let timer: ReturnType<typeof setTimeout>;
    const look = async () => {
      const video = preview.current;
      const picture = video && (await createImageBitmap(video, {resizeWidth: WIDTH}).catch(() => null));
      if (picture) reader.postMessage(picture, [picture]);
      else timer = setTimeout(look, MS_BETWEEN_LOOKS);
    };
    reader.onmessage = ({data: texts}: MessageEvent<string[]>) => {
      timer = setTimeout(look, MS_BETWEEN_LOOKS);
      if (texts.length) tell(texts);
    };
    look();
    return () => {
      clearTimeout(timer);
      reader.terminate();
    };
  }, [isWanted, preview]);
}

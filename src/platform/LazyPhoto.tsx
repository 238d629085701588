import {type CSSProperties, useEffect, useRef} from 'react';
import {lightOnly} from './lightOnly';
import {onBackOnline} from './Network';

interface LazyPhotoProps {
  url: string;
  width: number;
  height: number;
  style?: CSSProperties;
}

/** A photo of the web that is loaded once it comes near the view: a long list has hundreds. */
export function LazyPhoto({url, width, height, style}: LazyPhotoProps) {
  const photo = useRef<HTMLImageElement>(null);
  useEffect(() => {
    const {current: image} = photo;
    // Browsers never ask again by themselves for a photo that didn't get through.
    const askAgain = () => {
      if (image?.complete && !image.naturalWidth) image.src = url;
    };
    const stopListening = onBackOnline(askAgain);
    image?.addEventListener('click', askAgain);
    return () => {
      stopListening();
      image?.removeEventListener('click', askAgain);
    };
  }, [url]);
  return (
    <img
      ref={photo}
      src={url}
      alt=""
      loading="lazy"
      decoding="async"
      width={width}
      height={height}
      style={{...lightOnly, objectFit: 'cover', ...style}}
    />
  );
}

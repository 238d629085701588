import {type CSSProperties, useEffect, useRef} from 'react';
import {onBackOnline} from './Network';
import {noAutoDark} from './noAutoDark';

interface LazyPhotoProps {
  url: string;
  width: number;
  height: number;
  style?: CSSProperties;
}

/** Shows a photo from the web, loaded only when it comes near the visible area: a long list has hundreds. */
export function LazyPhoto({url, width, height, style}: LazyPhotoProps) {
  const photo = useRef<HTMLImageElement>(null);
  useEffect(() => {
    const {current: image} = photo;
    // Browsers never retry a photo that failed to load.
    const retry = () => {
      if (image?.complete && !image.naturalWidth) image.src = url;
    };
    const stopListening = onBackOnline(retry);
    // `kit.css` lets a tap on the photo go to the button around it.
    const button = image?.parentElement;
    button?.addEventListener('click', retry);
    return () => {
      stopListening();
      button?.removeEventListener('click', retry);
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
      style={{...noAutoDark, objectFit: 'cover', ...style}}
    />
  );
}

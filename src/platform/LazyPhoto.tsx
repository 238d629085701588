import type {CSSProperties} from 'react';

interface LazyPhotoProps {
  url: string;
  width: number;
  height: number;
  style?: CSSProperties;
}

/** A photo of the web that is loaded once it comes near the view: a long list has hundreds. */
export const LazyPhoto = ({url, width, height, style}: LazyPhotoProps) => (
  <img
    src={url}
    alt=""
    loading="lazy"
    decoding="async"
    width={width}
    height={height}
    style={{objectFit: 'cover', ...style}}
  />
);

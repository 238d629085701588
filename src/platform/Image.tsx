import {useEffect, useEffectEvent, useState} from 'react';
import type {ImageProps, ImageURISource} from 'react-native';
import {Image as WebImage} from 'react-native-web';
import {noAutoDark} from './noAutoDark';

/** react-native-web's image, which can also show the app's own files. */
export function Image({style, ...rest}: ImageProps) {
  const image = {...rest, style: [noAutoDark, style]};
  const address = image.src ?? (image.source as ImageURISource | undefined)?.uri;
  return address?.startsWith('file://') ? (
    <FileImage {...image} key={address} address={address} />
  ) : (
    <WebImage {...image} />
  );
}

function FileImage({address, src: _, ...image}: ImageProps & {address: string}) {
  const [url, setUrl] = useState<string>();
  const fail = useEffectEvent((error: unknown) =>
    image.onError?.({nativeEvent: {error: String(error)}} as never),
  );

  useEffect(() => {
    let isShown = true;
    let opened: string | undefined;
    const open = async () => {
      const {readFile} = await import('./Files');
      const file = await readFile(address);
      if (!isShown) return;
      opened = URL.createObjectURL(file);
      setUrl(opened);
    };
    open().catch(error => isShown && fail(error));
    return () => {
      isShown = false;
      if (opened) URL.revokeObjectURL(opened);
    };
  }, [address]);

  return <WebImage {...image} source={url ? {uri: url} : undefined} />;
}

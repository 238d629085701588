import {useState} from 'react';
import type {LayoutChangeEvent} from 'react-native';

/** Returns the size of a view, 0 by 0 until it is laid out. A layout of the same size causes no re-render. */
export function useMeasuredSize() {
  const [size, setSize] = useState({width: 0, height: 0});
  const onLayout = ({nativeEvent}: LayoutChangeEvent) => {
    const {width, height} = nativeEvent.layout;
    setSize(known => (known.width === width && known.height === height ? known : {width, height}));
  };
  return {...size, onLayout};
}

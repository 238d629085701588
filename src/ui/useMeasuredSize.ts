import {useState} from 'react';
import type {LayoutChangeEvent} from 'react-native';

/** The size of a laid-out view, 0 by 0 until it is known. The same size again draws nothing anew. */
export function useMeasuredSize() {
  const [size, setSize] = useState({width: 0, height: 0});
  const onLayout = ({nativeEvent}: LayoutChangeEvent) => {
    const {width, height} = nativeEvent.layout;
    setSize(known => (known.width === width && known.height === height ? known : {width, height}));
  };
  return {...size, onLayout};
}

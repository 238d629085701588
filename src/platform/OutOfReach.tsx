import type {ReactNode} from 'react';
import {View} from 'react-native-web';

/** Content that lies under something else: while it's `covered`, neither keyboard, finger nor screen reader gets to it. */
export const OutOfReach = ({covered, children}: {covered: boolean; children: ReactNode}) => (
  <View
    ref={node => {
      if (node) (node as unknown as HTMLElement).inert = covered;
    }}
    style={{flex: 1}}
  >
    {children}
  </View>
);

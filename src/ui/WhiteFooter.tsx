import type {ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {innerColumn} from './column';
import {useTabBarHidden} from './TabBarContext';
import {color, space} from './theme';

/** The white bar of a screen's main buttons, given to `Screen` as its footer. It reaches all edges. */
export function WhiteFooter({children}: {children: ReactNode}) {
  const insets = useSafeAreaInsets();
  // Above a tab bar the screen keeps no room at its foot.
  const bottom = useTabBarHidden() ? insets.bottom : 0;
  const foot = {marginBottom: -space.l - bottom, paddingBottom: space.m + bottom};
  return (
    <View style={[styles.bar, foot]}>
      <View style={styles.buttons}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    // Takes back the room that the screen leaves around its footer.
    marginTop: -space.s,
    marginHorizontal: -space.gutter,
    paddingTop: space.m,
    paddingHorizontal: space.gutter,
    backgroundColor: color.white,
    boxShadow: `0 -6px 18px ${color.shadow}`,
  },
  buttons: {...innerColumn, gap: space.s},
});

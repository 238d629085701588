import type {ReactNode, Ref} from 'react';
import {
  ScrollView,
  StatusBar,
  type StyleProp,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {color, font, Guilloche, space, usePageFocus} from '../../ui';

const OVERLAP = 28;

export const AUTH_HEADLINE = {fontFamily: font.extrabold, fontSize: 33, lineHeight: 36, color: color.white};
export const AUTH_SUBTITLE = {
  fontFamily: font.regular,
  fontSize: 17,
  lineHeight: 24.5,
  color: color.onInk80,
};
export const SHEET_TITLE = {fontFamily: font.extrabold, fontSize: 30, lineHeight: 34, color: color.ink};

interface ChildrenProps {
  children: ReactNode;
}

interface AuthPageProps extends ChildrenProps {
  scrollRef?: Ref<ScrollView>;
  /** Names the current page where one screen shows several in turn. */
  page?: string;
}

/** The frame of all signed-out pages: an `AuthHero` on top, and an `AuthSheet` that overlaps its lower edge. */
export function AuthPage({children, scrollRef, page}: AuthPageProps) {
  const main = usePageFocus(page);
  return (
    <View ref={main} role="main" style={styles.page}>
      <StatusBar barStyle="light-content" backgroundColor={color.ink} />
      <ScrollView ref={scrollRef} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.scrolled}>
        {children}
      </ScrollView>
    </View>
  );
}

/** Limits the width of the form on tablets. */
const MAX_FORM_WIDTH = 560;
const useSidePadding = () => Math.max(space.xl, (useWindowDimensions().width - MAX_FORM_WIDTH) / 2);

export function AuthHero({children}: ChildrenProps) {
  const {top} = useSafeAreaInsets();
  const paddingHorizontal = useSidePadding();
  return (
    <View style={[styles.hero, {paddingTop: top + space.m, paddingHorizontal}]}>
      <Guilloche center={{x: 0.77, y: 0.3}} rx={250} ry={60} count={18} stroke={color.guillocheGreen} />
      {children}
    </View>
  );
}

export function AuthSheet({children, style}: ChildrenProps & {style?: StyleProp<ViewStyle>}) {
  const {bottom} = useSafeAreaInsets();
  const paddingHorizontal = useSidePadding();
  return (
    <View style={[styles.sheet, {paddingBottom: bottom + space.xxl, paddingHorizontal}, style]}>
      {children}
    </View>
  );
}

/** The second half of a headline, in another colour. */
export const Highlight = ({children}: ChildrenProps) => <Text style={styles.highlight}>{children}</Text>;

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: color.ink},
  scrolled: {flexGrow: 1},
  hero: {
    backgroundColor: color.ink,
    overflow: 'hidden',
    paddingBottom: OVERLAP + 30,
    gap: space.l,
  },
  sheet: {
    flexGrow: 1,
    marginTop: -OVERLAP,
    borderTopLeftRadius: OVERLAP,
    borderTopRightRadius: OVERLAP,
    backgroundColor: color.white,
    paddingTop: space.xxl,
    gap: 14,
  },
  highlight: {color: color.mint},
});

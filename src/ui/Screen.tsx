import type {ReactElement, ReactNode, Ref} from 'react';
import {
  type RefreshControlProps,
  ScrollView,
  StatusBar,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {column} from './column';
import {useIsEnlarged} from './enlarged';
import {OnInkContext} from './OnInkContext';
import {sheetCorners, TONES, type Tone} from './Sheet';
import {useTabBarHidden} from './TabBarContext';
import {color, space} from './theme';
import {usePage} from './usePage';
import {useLowWindow} from './useShortWindow';

interface ScreenProps {
  children?: ReactNode;
  tone?: Tone;
  header?: ReactNode;
  /** Stays in view below the content. On an enlarged page it ends the content, to leave that its room. */
  footer?: ReactNode;
  /** The footer stays on an enlarged page too: it is what the page is for, such as writing in a chat. */
  footerStays?: boolean;
  scroll?: boolean;
  /** Whether the app's tab bar lies below this screen. Screens that also stand outside the tabs say so. */
  tabBar?: boolean;
  /** The content lies on a light sheet before an ink backdrop; an ink screen has none. */
  sheet?: boolean;
  padded?: boolean;
  gap?: number;
  refreshControl?: ReactElement<RefreshControlProps>;
  contentContainerStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
  manageStatusBar?: boolean;
  scrollRef?: Ref<ScrollView>;
  /** Which page is shown, where this screen shows several one after the other: each one's heading takes the focus. */
  page?: string;
  testID?: string;
}

/** The frame of every full screen: safe area, status bar, header, content and footer. */
export function Screen({
  children,
  tone = 'fog',
  header,
  footer,
  footerStays = false,
  scroll = true,
  tabBar,
  sheet = true,
  padded = true,
  gap,
  refreshControl,
  contentContainerStyle,
  style,
  manageStatusBar = true,
  scrollRef,
  page,
  testID,
}: ScreenProps) {
  const main = usePage(page);
  const insets = useSafeAreaInsets();
  const tabBarHidden = useTabBarHidden();
  const isLow = useLowWindow();
  const onSheet = sheet && tone !== 'ink';
  const dark = onSheet || tone === 'ink';
  const frame = dark ? color.ink : TONES[tone];
  const aboveTabBar = tabBar ?? !tabBarHidden;

  const contentStyle = [
    {
      paddingHorizontal: padded ? space.gutter : 0,
      paddingTop: onSheet ? space.sheetTop : 2,
      paddingBottom: space.xxl,
      gap: gap ?? (onSheet ? space.sheetGap : space.section),
    },
    contentContainerStyle,
  ];

  const top = (
    <View style={{paddingTop: insets.top}}>
      <OnInkContext value={dark}>{header}</OnInkContext>
    </View>
  );
  const foot = footer && <View style={styles.footer}>{footer}</View>;
  // Enlarged, they would leave no room for what is to be read.
  const isScrolled = useIsEnlarged() && scroll;
  const isTopScrolled = isScrolled && Boolean(header);
  const isFootScrolled = isScrolled && !footerStays;

  return (
    <View
      ref={main}
      role="main"
      testID={testID}
      style={[
        styles.fill,
        {backgroundColor: frame, paddingLeft: insets.left, paddingRight: insets.right},
        isLow && styles.scrolled,
        style,
      ]}
    >
      {manageStatusBar && (
        <StatusBar barStyle={dark ? 'light-content' : 'dark-content'} backgroundColor={frame} />
      )}
      {!isTopScrolled && top}
      <View
        style={[
          styles.fill,
          {backgroundColor: TONES[tone], paddingBottom: aboveTabBar ? 0 : insets.bottom},
          onSheet && sheetCorners,
          onSheet && !header && {marginTop: space.xs},
          isLow && !footerStays && styles.least,
        ]}
      >
        {scroll ? (
          <ScrollView
            ref={scrollRef}
            style={styles.fill}
            contentContainerStyle={styles.grow}
            showsVerticalScrollIndicator={false}
            keyboardShouldPersistTaps="handled"
            refreshControl={refreshControl}
          >
            {isTopScrolled && <View style={{backgroundColor: frame}}>{top}</View>}
            <View style={[styles.grow, column, contentStyle]}>{children}</View>
            {isFootScrolled && foot}
          </ScrollView>
        ) : (
          <View style={[styles.fill, contentStyle]}>{children}</View>
        )}
        {!isFootScrolled && foot}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: {flex: 1},
  grow: {flexGrow: 1},
  // Header and footer go out of view before the field that is typed in does.
  scrolled: {overflowX: 'hidden', overflowY: 'auto'} as unknown as ViewStyle,
  least: {minHeight: 200},
  footer: {
    paddingHorizontal: space.gutter,
    paddingTop: space.s,
    paddingBottom: space.l,
    gap: space.s,
  },
});

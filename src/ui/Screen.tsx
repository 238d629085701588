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
import {useIsEnlarged} from './enlarged';
import {OnInkContext} from './OnInkContext';
import {readableWidth} from './readableWidth';
import {sheetCorners, TONES, type Tone} from './Sheet';
import {useTabBarHidden} from './TabBarHiddenContext';
import {color, space} from './theme';
import {usePageFocus} from './usePageFocus';
import {useVeryShortWindow} from './useShortWindow';

interface ScreenProps {
  children?: ReactNode;
  tone?: Tone;
  header?: ReactNode;
  /**
   * Stays in view below the content. On an enlarged page it scrolls with the content, which would have no room
   * otherwise.
   */
  footer?: ReactNode;
  /** Keeps the footer in view on an enlarged page too, such as the message field of a chat. */
  footerStays?: boolean;
  scroll?: boolean;
  /**
   * Whether the app's tab bar is below this screen. Only screens that are also shown outside the tabs need to say so.
   */
  tabBar?: boolean;
  /** Shows the content on a light sheet over a dark (ink) background. An ink screen has no sheet. */
  sheet?: boolean;
  padded?: boolean;
  gap?: number;
  refreshControl?: ReactElement<RefreshControlProps>;
  contentContainerStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
  manageStatusBar?: boolean;
  scrollRef?: Ref<ScrollView>;
  /** If a screen shows several pages in turn, the current one's name. Each new page's heading gets the focus. */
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
  const main = usePageFocus(page);
  const insets = useSafeAreaInsets();
  const tabBarHidden = useTabBarHidden();
  const isVeryShort = useVeryShortWindow();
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
  // On an enlarged page, a fixed header and footer would leave no room for the content.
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
        isVeryShort && styles.scrolled,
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
          isVeryShort && !footerStays && styles.least,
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
            <View style={[styles.grow, readableWidth, contentStyle]}>{children}</View>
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
  // In a very short window, such as above an open keyboard, header and footer scroll too. Otherwise they would hide the
  // field being typed in.
  scrolled: {overflowX: 'hidden', overflowY: 'auto'} as unknown as ViewStyle,
  least: {minHeight: 200},
  footer: {
    paddingHorizontal: space.gutter,
    paddingTop: space.s,
    paddingBottom: space.l,
    gap: space.s,
  },
});

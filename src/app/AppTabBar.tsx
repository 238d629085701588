import type {BottomTabBarProps} from '@react-navigation/bottom-tabs';
import {
  getFocusedRouteNameFromRoute,
  type NavigationState,
  type PartialState,
  StackActions,
} from '@react-navigation/native';
import {useEffect, useRef} from 'react';
import {AppState, Pressable, StyleSheet, Text, useWindowDimensions, View, type ViewStyle} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {useAuthStore} from '../core/session/session';
import {useShellStore} from '../core/shell/shellStore';
import {type Translate, useT} from '../i18n';
import {guardFromDoubleTap, SHORT_GUARD_MS} from '../platform/doubleTapGuard';
import {elementOf} from '../platform/elementOf';
import {color, font, Icon, type IconName, radius, size, type, useIsEnlarged, useShortWindow} from '../ui';
import type {TabRoutes} from './routes';
import {type ScreenLoader, screens} from './screens';
import {type TabBadge, tabBadge} from './tabBadges';

type Tab = keyof TabRoutes;

const TABS: Record<
  Tab,
  {icon: IconName; label: 'nav.home' | 'nav.elections' | 'nav.identity' | 'nav.profile'}
> = {
  Home: {icon: 'nav-home', label: 'nav.home'},
  Elections: {icon: 'nav-elections', label: 'nav.elections'},
  Identity: {icon: 'nav-identity', label: 'nav.identity'},
  Profile: {icon: 'nav-profile', label: 'nav.profile'},
};
const isTab = (name: string): name is Tab => name in TABS;

/** Most phones have less height than this left above an open keyboard. */
const LOW_WINDOW = 480;

export function tabBarHiddenFor(route: {
  name: string;
  state?: NavigationState | PartialState<NavigationState>;
}) {
  const loaders: Record<string, ScreenLoader> = screens;
  return loaders[getFocusedRouteNameFromRoute(route) ?? '']?.isFullScreen;
}

export function AppTabBar({state, navigation}: BottomTabBarProps) {
  useBadgeRefresh(state.index);
  const {t, tPlural} = useT();
  const insets = useSafeAreaInsets();
  const {width} = useWindowDimensions();
  const isEnlarged = useIsEnlarged();
  const isLow = useShortWindow(LOW_WINDOW);
  const electionsToVote = useShellStore(shell => shell.electionsToVote);
  const identityStepsLeft = useShellStore(shell => shell.identityStepsLeft);
  const kycStatus = useAuthStore(session => session.user?.kycStatus);

  const selectedCell = useRef<View>(null);
  // Ignore the second tap of a double tap. The first has selected the tab, and a tap on the selected tab closes the page
  // that is open there.
  useEffect(() => {
    if (selectedCell.current) guardFromDoubleTap(elementOf(selectedCell.current), SHORT_GUARD_MS);
  }, [state.index]);

  const selected = state.routes[state.index];
  if (!selected || tabBarHiddenFor(selected)) return null;

  // With a low window or enlarged text, the page needs the height, and the labels need the width.
  const [height, minBottomPadding, sidePadding, gap] =
    isEnlarged || isLow ? [44, 4, 2, 1] : [size.tabBar, 12, 8, 4];
  const bottomPadding = Math.max(insets.bottom, minBottomPadding);
  const cellWidth = (width - insets.left - insets.right - 2 * sidePadding) / 4 - 2 * gap;
  const labelFit = {
    letterSpacing: cellWidth >= 78 ? type.tabLabel.letterSpacing : 0.2,
    fontSize: cellWidth >= 70 ? 12 : 11,
  };
  const sides = {paddingLeft: insets.left + sidePadding, paddingRight: insets.right + sidePadding};

  return (
    <View role="navigation">
      <View accessibilityRole="tablist" style={[styles.bar, sides]}>
        {state.routes.map((route, index) => {
          if (!isTab(route.name)) return null;
          const {icon, label} = TABS[route.name];
          const isSelected = index === state.index;
          const badge = tabBadge(route.name, {electionsToVote, identityStepsLeft, kycStatus});
          const press = () => {
            if (!isSelected) navigation.navigate(route.name, route.params);
            // The selected tab closes the pages that are open there.
            else if (route.state?.index)
              navigation.dispatch({...StackActions.popToTop(), target: route.state.key});
          };
          return (
            <Pressable
              key={route.key}
              ref={isSelected ? selectedCell : undefined}
              accessibilityRole="tab"
              accessibilityState={{selected: isSelected}}
              accessibilityLabel={spokenLabel(route.name, t(label), badge, t, tPlural)}
              onPress={press}
              android_ripple={isSelected ? undefined : {color: color.ripple, borderless: true, radius: 38}}
              style={[styles.cell, {marginHorizontal: gap}]}
            >
              <TabContent
                icon={icon}
                label={t(label)}
                badge={badge}
                selected={isSelected}
                shape={{minHeight: height + bottomPadding, paddingBottom: bottomPadding}}
                labelFit={labelFit}
              />
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

/**
 * Requests the number of unread messages, and whether the member can give, each time that she changes the tab or returns
 * to the app.
 */
function useBadgeRefresh(selectedIndex: number) {
  useEffect(() => {
    const refresh = () => {
      const {refreshUnread, refreshGiving} = useShellStore.getState();
      refreshUnread();
      refreshGiving();
    };
    refresh();
    const foreground = AppState.addEventListener('change', state => state === 'active' && refresh());
    return () => foreground.remove();
  }, [selectedIndex]);
}

function spokenLabel(
  tab: Tab,
  label: string,
  {count, dot}: TabBadge,
  t: Translate,
  tPlural: ReturnType<typeof useT>['tPlural'],
) {
  if (dot) return t('nav.a11y.stepsToDo', {tab: label});
  if (count === null) return label;
  return tab === 'Identity'
    ? tPlural('nav.a11y.steps', count, {tab: label})
    : t('nav.a11y.toVote', {tab: label, count});
}

interface TabContentProps {
  icon: IconName;
  label: string;
  badge: TabBadge;
  selected: boolean;
  shape: ViewStyle;
  labelFit: {letterSpacing: number; fontSize: number};
}

function TabContent({icon, label, badge, selected, shape, labelFit}: TabContentProps) {
  const tint = selected ? color.ink : color.ink3;
  const ring = {borderColor: selected ? color.brand : color.white};
  return (
    <View style={[styles.content, shape, selected && styles.selected]}>
      <View>
        <Icon name={icon} size={size.tabIcon} color={tint} />
        {badge.count !== null && (
          <View style={[styles.count, ring]}>
            <Text style={styles.countText}>{badge.count > 99 ? '99+' : badge.count}</Text>
          </View>
        )}
        {badge.dot && <View style={[styles.dot, ring]} />}
      </View>
      {/* "Utambulisho" (Identity) is wider than its cell on most phones. */}
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        // With text enlarged to 200 %, the smallest size is about the normal one.
        minimumFontScale={0.45}
        style={[type.tabLabel, labelFit, {color: tint}]}
      >
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    backgroundColor: color.white,
    borderTopWidth: 1,
    borderTopColor: color.line,
    shadowColor: color.ink,
    shadowOpacity: 0.06,
    shadowRadius: 18,
    shadowOffset: {width: 0, height: -6},
    elevation: 8,
  },
  cell: {flex: 1, minWidth: 0},
  content: {alignItems: 'center', justifyContent: 'center', gap: 5},
  selected: {
    backgroundColor: color.brand,
    borderTopLeftRadius: radius.tabBlock,
    borderTopRightRadius: radius.tabBlock,
  },
  count: {
    position: 'absolute',
    top: -7,
    left: 15,
    height: 22,
    minWidth: 22,
    paddingHorizontal: 5,
    borderRadius: 11,
    borderWidth: 2,
    backgroundColor: color.ink,
    alignItems: 'center',
    justifyContent: 'center',
  },
  countText: {fontFamily: font.extrabold, fontSize: 12, lineHeight: 14, color: color.white},
  dot: {
    position: 'absolute',
    top: -2,
    right: -4,
    width: 12,
    height: 12,
    borderRadius: 6,
    borderWidth: 2,
    backgroundColor: color.signal,
  },
});

import type {ComponentType, ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {SafeAreaInsetsContext, useSafeAreaInsets} from 'react-native-safe-area-context';
import {useT} from '../i18n';
import {color, font, Icon, space} from '../ui';
import {stationBarText} from './stationRules';
import {useApproval, useStationStore} from './stationStore';

/** Shows the strip on top of every station page, which names the polling station. */
function StationBar() {
  const insets = useSafeAreaInsets();
  const enrolment = useApproval(({enrolment}) => enrolment);
  const isRefused = useStationStore(station => station.keyRefusal !== null);
  useT();
  if (!enrolment) return null;
  const text = stationBarText(enrolment);
  return (
    <View role="banner">
      <View
        accessibilityRole="header"
        accessibilityLabel={text}
        style={[styles.bar, {paddingTop: insets.top + space.xs}]}
      >
        <View style={[styles.square, {backgroundColor: isRefused ? color.signal : color.brand}]}>
          <Icon name="monitor" size={14} color={color.ink} />
        </View>
        <Text aria-hidden numberOfLines={1} style={styles.text}>
          {text.toUpperCase()}
        </Text>
        <View style={[styles.dot, {backgroundColor: isRefused ? color.signal : color.mint}]} />
      </View>
    </View>
  );
}

/**
 * Shows a page below the station bar. The bar is outside the page: otherwise a screen reader would read the bar's
 * heading on each page instead of the page's own.
 */
export function BelowStationBar({children}: {children: ReactNode}) {
  const insets = useSafeAreaInsets();
  const hasBar = useApproval(({enrolment}) => enrolment !== null);
  return (
    <View style={{flex: 1}}>
      <StationBar />
      <SafeAreaInsetsContext.Provider value={hasBar ? {...insets, top: 0} : insets}>
        <View style={{flex: 1}}>{children}</View>
      </SafeAreaInsetsContext.Provider>
    </View>
  );
}

/** Returns an identity page with the station bar above it. */
export function withStationBar(Page: ComponentType, name: string): ComponentType {
  const WithStationBar = (props: object) => (
    <BelowStationBar>
      <Page {...props} />
    </BelowStationBar>
  );
  WithStationBar.displayName = `Station(${name})`;
  return WithStationBar;
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingVertical: space.xs,
    paddingHorizontal: space.gutter,
    backgroundColor: color.ink,
  },
  square: {width: 22, height: 22, borderRadius: 6, alignItems: 'center', justifyContent: 'center'},
  text: {flex: 1, fontFamily: font.monoSemibold, fontSize: 13, lineHeight: 18, color: color.white},
  dot: {width: 8, height: 8, borderRadius: 4},
});

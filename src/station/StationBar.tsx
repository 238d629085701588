import type {ComponentType} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {SafeAreaInsetsContext, useSafeAreaInsets} from 'react-native-safe-area-context';
import {useT} from '../i18n';
import {color, font, Icon, space} from '../ui';
import {stationBarText} from './stationRules';
import {useStationStore} from './stationStore';

/** The strip that marks every page of a polling station, so that nobody takes the tablet for a phone of hers. */
export function StationBar({padTop = false}: {padTop?: boolean}) {
  const insets = useSafeAreaInsets();
  const enrolment = useStationStore(station => station.enrolment);
  const isRefused = useStationStore(station => station.keyRefused !== null);
  useT();
  if (!enrolment) return null;
  const text = stationBarText(enrolment);
  return (
    <View
      accessibilityRole="header"
      accessibilityLabel={text}
      style={[styles.bar, padTop && {paddingTop: insets.top + space.xs}]}
    >
      <View style={[styles.square, {backgroundColor: isRefused ? color.signal : color.brand}]}>
        <Icon name="monitor" size={14} color={color.ink} />
      </View>
      <Text aria-hidden numberOfLines={1} style={styles.text}>
        {text.toUpperCase()}
      </Text>
      <View style={[styles.dot, {backgroundColor: isRefused ? color.signal : color.mint}]} />
    </View>
  );
}

/** An identity page as it stands on the tablet: below the station's bar, which keeps clear of the top edge. */
export function withStationBar(Page: ComponentType, name: string): ComponentType {
  function WithStationBar(props: object) {
    const insets = useSafeAreaInsets();
    return (
      <View style={{flex: 1}}>
        <StationBar padTop />
        <SafeAreaInsetsContext.Provider value={{...insets, top: 0}}>
          <View style={{flex: 1}}>
            <Page {...props} />
          </View>
        </SafeAreaInsetsContext.Provider>
      </View>
    );
  }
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

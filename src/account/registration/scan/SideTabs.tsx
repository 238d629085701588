import {Pressable, StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import type {CardPhotos, CardSide} from '../../../identity';
import {color, Icon, radius, size, space, Txt} from '../../../ui';
import '../../texts/idScan';

const TABS = {
  front: {label: 'auth.reg.sideFront', spoken: 'auth.reg.sideFront'},
  back: {label: 'auth.reg.sideBack', spoken: 'auth.reg.sideBackA11y'},
} as const;

interface SideTabsProps {
  side: CardSide;
  photos: CardPhotos;
  onShow: (side: CardSide) => void;
}

/** Tabs for the two sides of the card, to photograph them or look at them. */
export function SideTabs({side, photos, onShow}: SideTabsProps) {
  const {t} = useT();
  return (
    <View accessibilityRole="tablist" style={styles.tabs}>
      {(['front', 'back'] as const).map(tab => {
        const isSelected = tab === side;
        const textColor = isSelected ? color.white : color.ink;
        return (
          <Pressable
            key={tab}
            accessibilityRole="tab"
            accessibilityLabel={t(TABS[tab].spoken) + (photos[tab] ? t('auth.reg.sideCaptured') : '')}
            accessibilityState={{selected: isSelected}}
            onPress={() => onShow(tab)}
            style={[styles.tab, tab === 'front' && styles.singleWord, isSelected && styles.selected]}
          >
            {photos[tab] && (
              <Icon
                name="check"
                size={15}
                strokeWidth={3.2}
                color={isSelected ? color.mint : color.brandDeep}
              />
            )}
            <Txt variant="strongS" color={textColor} align="center" style={styles.label}>
              {t(TABS[tab].label)}
            </Txt>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  tabs: {flexDirection: 'row', padding: space.xs, borderRadius: radius.card, backgroundColor: color.fog},
  tab: {
    flexGrow: 1,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: size.buttonXS,
    paddingHorizontal: space.m,
    paddingVertical: space.xs,
    borderRadius: radius.tileL,
  },
  // This tab's label is a single word, which can't wrap.
  singleWord: {flexShrink: 0},
  selected: {backgroundColor: color.ink},
  label: {flexShrink: 1},
});

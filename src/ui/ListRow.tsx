import type {ReactNode} from 'react';
import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {HIDDEN_WHEN_ENLARGED} from './enlarged';
import {Icon} from './Icon';
import {type BadgeContent, IconBadge} from './IconBadge';
import {InlineRow} from './InlineRow';
import {Tappable} from './Tappable';
import {color, radius, size as sizes, type} from './theme';

const ICON_TILES = {
  fog: {background: color.fog, icon: color.ink},
  ink: {background: color.ink, icon: color.white},
  mint: {background: color.mintSoft, icon: color.brandDeep},
  none: {background: 'transparent', icon: color.ink},
};

interface LeadingProps extends BadgeContent {
  /** The tile behind the icon. Large rows have an `IconBadge` instead. */
  iconTile?: keyof typeof ICON_TILES;
}

interface ListRowProps extends LeadingProps {
  title: string;
  subtitle?: string;
  /** Never cuts title and subtitle, however long, because the member decides by them. */
  showsFullText?: boolean;
  eyebrow?: string;
  eyebrowColor?: string;
  /** The title is a number or a code. */
  mono?: boolean;
  /** Shown in place of the icon or badge. */
  leading?: ReactNode;
  value?: string;
  trailing?: ReactNode;
  chevron?: boolean;
  divider?: boolean;
  size?: 'default' | 'large';
  /** Whether a large row is a card of its own. */
  card?: boolean;
  onPress?: () => void;
  disabled?: boolean;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

/** A row of a list or a menu. */
export function ListRow({
  title,
  subtitle,
  showsFullText = false,
  eyebrow,
  eyebrowColor = color.ink3,
  mono = false,
  leading,
  icon,
  iconTile,
  glyph,
  tone,
  value,
  trailing,
  size = 'default',
  card = true,
  onPress,
  chevron = !!onPress,
  divider = size === 'default',
  disabled = false,
  accessibilityLabel,
  accessibilityHint,
  testID,
  style,
}: ListRowProps) {
  const isLarge = size === 'large';
  const isCard = isLarge && card;
  const look = isLarge ? LARGE : USUAL;
  const lines = showsFullText ? undefined : 2;
  const spoken = [eyebrow, title, subtitle, value].filter(Boolean).join(', ');
  return (
    <Tappable
      // A label for the whole row would hide a control at its end from screen readers, so they read such a row part by
      // part.
      accessibilityLabel={accessibilityLabel ?? (onPress || !trailing ? spoken : undefined)}
      accessibilityHint={accessibilityHint}
      onPress={onPress}
      disabled={disabled}
      pressedOpacity={0.7}
      testID={testID}
      style={[
        styles.row,
        look.row,
        isCard && styles.card,
        divider && !isCard && styles.divider,
        disabled && styles.disabled,
        style,
      ]}
    >
      {leading ??
        (isLarge
          ? (glyph || icon) && (
              <View {...HIDDEN_WHEN_ENLARGED}>
                <IconBadge glyph={glyph} icon={icon} tone={tone} />
              </View>
            )
          : icon && <IconTile icon={icon} iconTile={iconTile} />)}
      <View style={styles.words}>
        <View style={styles.texts}>
          {eyebrow ? (
            <Text numberOfLines={1} style={[type.chip, {color: eyebrowColor}]}>
              {eyebrow}
            </Text>
          ) : null}
          <Text numberOfLines={lines} style={[mono ? type.code : look.title, styles.ink]}>
            {title}
          </Text>
          {subtitle ? (
            <Text numberOfLines={lines} style={look.subtitle}>
              {subtitle}
            </Text>
          ) : null}
        </View>
        {value ? <Text style={[look.title, styles.ink, styles.value]}>{value}</Text> : null}
      </View>
      <InlineRow>{trailing}</InlineRow>
      {chevron && (
        <View {...HIDDEN_WHEN_ENLARGED}>
          <Icon name="chevron" size={look.chevron} color={color.ink3} />
        </View>
      )}
    </Tappable>
  );
}

function IconTile({icon, iconTile = 'fog'}: LeadingProps) {
  const tile = ICON_TILES[iconTile];
  return (
    <View {...HIDDEN_WHEN_ENLARGED} style={[styles.iconTile, {backgroundColor: tile.background}]}>
      {icon && <Icon name={icon} size={18} color={tile.icon} />}
    </View>
  );
}

const USUAL = {
  row: {gap: 12, minHeight: 52},
  title: type.strongS,
  subtitle: {...type.caption, color: color.ink3},
  chevron: 18,
};
const LARGE = {
  row: {gap: 14, minHeight: sizes.rowL},
  title: type.rowTitle,
  subtitle: {...type.rowSub, color: color.slate, marginTop: 2},
  chevron: 22,
};

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', paddingVertical: 12},
  card: {
    paddingHorizontal: 16,
    backgroundColor: color.white,
    borderRadius: radius.card,
    borderWidth: 1,
    borderColor: color.cardLine,
  },
  divider: {borderBottomWidth: 1, borderBottomColor: color.divider},
  disabled: {opacity: 0.45},
  // A value that doesn't fit beside the title wraps below it.
  words: {flex: 1, minWidth: 0, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12},
  texts: {flex: 1, minWidth: 84},
  ink: {color: color.ink},
  value: {maxWidth: '100%'},
  iconTile: {width: 38, height: 38, borderRadius: 10, alignItems: 'center', justifyContent: 'center'},
});

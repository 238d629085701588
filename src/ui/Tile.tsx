import {Children, isValidElement, type ReactNode, useLayoutEffect, useRef} from 'react';
import {Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {useT} from '../i18n';
import {elementOf} from '../platform/elementOf';
import {letPressesThrough} from '../platform/letPressesThrough';
import {useIsEnlarged} from './enlarged';
import {type BadgeContent, IconBadge} from './IconBadge';
import {color, font, radius, type} from './theme';

interface TileProps extends BadgeContent {
  label: string;
  /** How many new things wait behind the tile. */
  badge?: number;
  dot?: boolean;
  /** For labels of two or three words, in smaller letters on two lines. */
  wraps?: boolean;
  onPress?: () => void;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

/** A large button with a badge over its name, for a `TileGrid`. */
export function Tile({
  label,
  glyph,
  icon,
  tone,
  badge = 0,
  dot = false,
  wraps = false,
  onPress,
  accessibilityLabel,
  accessibilityHint,
  testID,
  style,
}: TileProps) {
  const {t} = useT();
  const spoken = badge > 0 ? t('nav.kit.tileNew', {label, count: badge}) : label;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel ?? spoken}
      accessibilityHint={accessibilityHint}
      accessibilityState={{disabled: !onPress}}
      disabled={!onPress}
      onPress={onPress}
      android_ripple={{color: color.ripple}}
      testID={testID}
      style={({pressed}) => [styles.tile, pressed && styles.pressed, style]}
    >
      <IconBadge glyph={glyph} icon={icon} tone={tone} />
      <Text
        numberOfLines={wraps ? 2 : 1}
        adjustsFontSizeToFit
        minimumFontScale={0.55}
        style={[styles.label, wraps && styles.wrapped]}
      >
        {label}
      </Text>
      {badge > 0 ? (
        <View style={styles.bubble}>
          <Text style={styles.count}>{badge > 99 ? '99+' : badge}</Text>
        </View>
      ) : (
        dot && <View style={styles.dot} />
      )}
    </Pressable>
  );
}

interface TileGridProps {
  children: ReactNode;
  columns?: number;
  gap?: number;
  style?: StyleProp<ViewStyle>;
}

/** Rows of equally wide tiles; a short last row keeps the width of those above. */
export function TileGrid({children, columns: maxColumns = 3, gap = 10, style}: TileGridProps) {
  const columns = useIsEnlarged() ? Math.min(2, maxColumns) : maxColumns;
  const tiles = Children.toArray(children);
  const rows = Array.from({length: Math.ceil(tiles.length / columns)}, (_, row) =>
    Array.from({length: columns}, (_, column) => tiles[row * columns + column]),
  );
  const grid = useRef<View>(null);
  const oldKeys = useRef<unknown[]>([]);
  // When a new tile takes another one's place, a tap already under way is meant for the old tile. The new one ignores
  // it.
  useLayoutEffect(() => {
    const cells = [...elementOf(grid.current).children].flatMap(row => [...row.children]);
    const keys = tiles.map(tile => isValidElement(tile) && tile.key);
    keys.forEach((key, at) => {
      if (oldKeys.current[at] && oldKeys.current[at] !== key) letPressesThrough(cells[at] as HTMLElement);
    });
    oldKeys.current = keys;
  });
  return (
    <View ref={grid} style={[{gap}, style]}>
      {rows.map((row, index) => (
        <View key={`row ${index}`} style={{flexDirection: 'row', gap}}>
          {row.map((tile, column) => tile ?? <View key={`empty ${column}`} style={styles.cell} />)}
        </View>
      ))}
    </View>
  );
}

const cell: ViewStyle = {flex: 1, paddingHorizontal: 4, borderWidth: 1, borderColor: 'transparent'};

const styles = StyleSheet.create({
  cell,
  tile: {
    ...cell,
    minWidth: 0,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingVertical: 14,
    borderRadius: radius.card,
    borderColor: color.cardLine,
    backgroundColor: color.white,
    overflow: 'hidden',
  },
  pressed: {opacity: 0.85},
  label: {...type.tileLabel, color: color.ink, textAlign: 'center', maxWidth: '100%'},
  // On narrow phones, a word that is wider than the tile shrinks in place of being broken.
  wrapped: {fontSize: 14, lineHeight: 17, minHeight: 34, wordWrap: 'normal'} as object,
  bubble: {
    position: 'absolute',
    top: 8,
    right: 10,
    minWidth: 24,
    height: 24,
    paddingHorizontal: 4,
    borderRadius: 12,
    borderWidth: 2,
    borderColor: color.white,
    backgroundColor: color.ink,
    alignItems: 'center',
    justifyContent: 'center',
  },
  count: {fontFamily: font.extrabold, fontSize: 13.5, lineHeight: 16, color: color.white},
  dot: {
    position: 'absolute',
    top: 12,
    right: 14,
    width: 12,
    height: 12,
    borderRadius: 6,
    borderWidth: 2,
    borderColor: color.white,
    backgroundColor: color.signal,
  },
});

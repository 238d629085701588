import {type StyleProp, StyleSheet, Text, View, type ViewProps, type ViewStyle} from 'react-native';
import {Button} from './Button';
import {Icon, type IconName} from './Icon';
import {color, radius, type} from './theme';

/** The props that `EmptyState` and `FailedState` share. */
export interface BlockProps {
  /** Leaves out the card around the block. */
  bare?: boolean;
  onInk?: boolean;
  style?: StyleProp<ViewStyle>;
}

interface StateBlockProps extends ViewProps {
  block: BlockProps;
  icon: IconName;
  disc: {background: string; icon: string};
  title?: string | null;
  titleRole?: 'header';
  body?: string | null;
  button?: {title: string; onPress?: () => void; loading?: boolean; leadingIcon?: IconName} | false;
}

/** Shows an icon, two texts and a button where content is missing. */
export function StateBlock({block, icon, disc, title, titleRole, body, button, ...surface}: StateBlockProps) {
  const {bare = false, onInk = false, style} = block;
  return (
    <View {...surface} style={[styles.block, bare ? styles.bare : blockSurface(onInk), style]}>
      <View aria-hidden style={[styles.disc, {backgroundColor: disc.background}]}>
        <Icon name={icon} color={disc.icon} />
      </View>
      {title ? (
        <Text
          accessibilityRole={titleRole}
          style={[type.strong, styles.text, {color: onInk ? color.white : color.ink}]}
        >
          {title}
        </Text>
      ) : null}
      {body ? (
        <Text style={[type.bodyS, styles.text, styles.body, {color: onInk ? color.onInk74 : color.ink2}]}>
          {body}
        </Text>
      ) : null}
      {button && (
        <Button
          {...button}
          variant={onInk ? 'ghostOnInk' : 'secondary'}
          size="m"
          full={false}
          style={styles.button}
        />
      )}
    </View>
  );
}

/** The card that loading, empty and failed blocks are drawn on. */
export const blockSurface = (onInk: boolean): ViewStyle => ({
  borderWidth: 1,
  borderRadius: radius.card,
  borderColor: onInk ? color.onInkLine : color.line,
  backgroundColor: onInk ? color.onInkFill : color.white,
});

const styles = StyleSheet.create({
  block: {alignItems: 'center', paddingVertical: 24, paddingHorizontal: 16, gap: 8},
  bare: {paddingVertical: 20, paddingHorizontal: 12},
  disc: {width: 52, height: 52, borderRadius: 26, alignItems: 'center', justifyContent: 'center'},
  text: {textAlign: 'center'},
  body: {maxWidth: 300},
  button: {marginTop: 6, alignSelf: 'center'},
});

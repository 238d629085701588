import {Pressable, StyleSheet} from 'react-native';
import {BottomSheet, color, Icon, type IconName, radius, space, Txt} from '../../ui';

export interface SheetOption {
  label: string;
  icon: IconName;
  destructive?: boolean;
  onPress: () => void;
}

interface ActionSheetProps {
  visible: boolean;
  title: string;
  /** What the options are about, such as a message's text. */
  about?: string;
  options: SheetOption[];
  onClose: () => void;
}

/** Shows options in rows. The sheet closes before an option runs. */
export const ActionSheet = ({visible, title, about, options, onClose}: ActionSheetProps) => (
  <BottomSheet visible={visible} title={title} onClose={onClose}>
    {about ? (
      <Txt variant="small" color={color.slate} numberOfLines={2}>
        {about}
      </Txt>
    ) : null}
    {options.map(({label, icon, destructive, onPress}) => {
      const ink = destructive ? color.signalDeep : color.ink;
      return (
        <Pressable
          key={label}
          accessibilityRole="button"
          accessibilityLabel={label}
          onPress={() => {
            onClose();
            onPress();
          }}
          style={({pressed}) => [styles.row, pressed && {backgroundColor: color.fog}]}
        >
          <Icon name={icon} size={24} color={ink} />
          <Txt variant="rowTitle" color={ink}>
            {label}
          </Txt>
        </Pressable>
      );
    })}
  </BottomSheet>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.l,
    minHeight: 60,
    paddingHorizontal: space.s,
    borderRadius: radius.m,
  },
});

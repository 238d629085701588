import type {ComponentProps} from 'react';
import {StyleSheet, View} from 'react-native';
import {ActionButton, CameraLayout, color, Icon, type IconName, radius, space, Txt} from '../../ui';

interface CameraNoticeProps {
  title: string;
  body: string;
  step?: ComponentProps<typeof CameraLayout>['step'];
  screenTitle: string;
  onBack: () => void;
  /** The button appears only with both `actionLabel` and `onAction`. */
  actionLabel?: string;
  onAction?: () => void;
  icon?: IconName;
}

/** Shown in place of the camera's picture: says why there is none. */
export function CameraNotice({
  title,
  body,
  step,
  screenTitle,
  onBack,
  actionLabel,
  onAction,
  icon = 'camera',
}: CameraNoticeProps) {
  const action = actionLabel && onAction && (
    <View style={styles.action}>
      <ActionButton variant="green" leadingIcon={icon} title={actionLabel} onPress={onAction} />
    </View>
  );
  return (
    <CameraLayout
      title={screenTitle}
      step={step}
      onLeft={onBack}
      background={color.cameraInk}
      bottom={action}
      bottomHeight={110}
    >
      <View style={styles.notice}>
        <View style={styles.disc}>
          <Icon name={icon} size={40} color={color.mint} />
        </View>
        <Txt accessibilityRole="header" variant="h1" color={color.white} align="center">
          {title}
        </Txt>
        <Txt variant="bodyXL" color={color.onInk80} align="center">
          {body}
        </Txt>
      </View>
    </CameraLayout>
  );
}

const styles = StyleSheet.create({
  notice: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.m, padding: space.xl},
  disc: {
    width: 96,
    height: 96,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.brandHalo,
  },
  action: {flex: 1, justifyContent: 'center', paddingHorizontal: space.gutter},
});

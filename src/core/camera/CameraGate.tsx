import type {ComponentProps, ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import type {useCameraAccess} from '../../platform/camera';
import {color} from '../../ui';
import {CameraNotice} from './CameraNotice';
import {allowCamera} from './cameraPermission';

type Notice = ComponentProps<typeof CameraNotice>;

interface CameraGateProps extends Pick<Notice, 'screenTitle' | 'step' | 'onBack'> {
  /** From `useCameraAccess`, or from a hook that passes it on. */
  camera: Pick<ReturnType<typeof useCameraAccess>, 'access' | 'ask'>;
  /** The notice for a phone without this camera. */
  missing: Pick<Notice, 'title' | 'body' | 'icon'>;
  /** The notice while the camera isn't allowed, with the label of the button that asks for it. */
  refused: Pick<Notice, 'title' | 'body'> & {actionLabel: string};
  /** Shown for the moment in which the browser is asked whether the camera is allowed. */
  checking?: ReactNode;
  children: ReactNode;
}

/** Shows its children once the camera is there and allowed, and until then a notice that says what is missing. */
export function CameraGate({
  camera: {access, ask},
  missing,
  refused,
  checking = <View style={styles.dark} />,
  children,
  ...frame
}: CameraGateProps) {
  if (access === 'allowed') return children;
  if (access === 'checking') return checking;
  if (access === 'missing') return <CameraNotice icon="alert" {...frame} {...missing} />;
  return <CameraNotice {...frame} {...refused} onAction={() => void allowCamera(ask)} />;
}

const styles = StyleSheet.create({dark: {flex: 1, backgroundColor: color.camera}});

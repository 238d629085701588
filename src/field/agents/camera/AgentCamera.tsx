import {type ReactNode, type Ref, useState} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {allowCamera} from '../../../core/camera/cameraPermission';
import {Preview} from '../../../core/camera/Preview';
import {useT} from '../../../i18n';
import {type CameraHandle, useCameraAccess, type VideoFormat} from '../../../platform/camera';
import {ActionButton, color, space, Txt} from '../../../ui';
import '../texts/camera';

interface AgentCameraProps {
  ref: Ref<CameraHandle>;
  /** Why the camera is needed. */
  reason: string;
  format?: VideoFormat;
  onReady: () => void;
  /** Shown while the camera gives no picture, such as a button for another way to send the figures. */
  fallback?: ReactNode;
  /** Drawn over the preview. */
  children?: ReactNode;
}

/** Shows the back camera's picture, or why there is none. */
export function AgentCamera({ref, reason, format, onReady, fallback, children}: AgentCameraProps) {
  const {t} = useT();
  const {access, ask} = useCameraAccess('back');
  const [hasFailed, setHasFailed] = useState(false);
  if (access === 'checking') return null;
  if (access === 'allowed') {
    return (
      <>
        <Preview
          ref={ref}
          side="back"
          format={format}
          onReady={() => {
            setHasFailed(false);
            onReady();
          }}
          onError={() => setHasFailed(true)}
        />
        {hasFailed ? <View style={styles.fallback}>{fallback}</View> : children}
      </>
    );
  }
  return (
    <ScrollView contentContainerStyle={styles.notice}>
      {access === 'missing' ? (
        <Txt variant="bodyL" align="center" color={color.white}>
          {t('agent.cam.noCamera')}
        </Txt>
      ) : (
        <>
          <Txt variant="section" align="center" color={color.white}>
            {t('agent.cam.needed')}
          </Txt>
          <Txt variant="bodyL" align="center" color={color.white}>
            {reason}
          </Txt>
          <ActionButton
            variant="green"
            leadingIcon="camera"
            title={t('agent.cam.allow')}
            onPress={() => void allowCamera(ask)}
          />
        </>
      )}
      {fallback}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  notice: {flexGrow: 1, justifyContent: 'center', gap: space.m, padding: space.gutter},
  fallback: {position: 'absolute', left: space.gutter, right: space.gutter, bottom: space.gutter},
});

import {Image, StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {ActionButton, color, LiveChip, space, Txt} from '../../ui';
import '../texts/selfie';
import '../texts/uploads';
import {UploadLine} from '../uploads/UploadLine';
import type {SelfieStep} from './useSelfieStep';

/** Shows the selfie in place of the preview. */
export function SelfiePhoto({step: {selfie, isMovingOn, retake}}: {step: SelfieStep}) {
  const {t} = useT();
  return (
    <>
      <Image
        accessibilityLabel={t('liveness.selfie.upload')}
        source={{uri: selfie!.photo}}
        resizeMode="cover"
        style={StyleSheet.absoluteFill}
      />
      <View accessibilityRole="header" style={styles.top}>
        <LiveChip size="m" passed label={t('liveness.selfie.captured')} style={styles.centred} />
      </View>
      <View style={styles.below}>
        {isMovingOn ? (
          <LiveChip size="m" tone="hint" label={t('liveness.selfie.next')} style={styles.centred} />
        ) : (
          <ActionButton
            variant="lineOnInk"
            height={44}
            leadingIcon="retry"
            title={t('liveness.selfie.retake')}
            onPress={retake}
            style={styles.retake}
          />
        )}
      </View>
    </>
  );
}

/** Shows what happens to the selfie, and the button to the next step. */
export function SelfiePhotoPanel({step}: {step: SelfieStep}) {
  const {t} = useT();
  const {selfie, isMovingOn, isTaking} = step;
  return (
    <View style={styles.panel}>
      <Txt variant="bodyS" color={color.onInk74} align="center">
        {t(selfie?.kind === 'auto' ? 'liveness.selfie.after.auto' : 'liveness.selfie.after.manual')}
      </Txt>
      <UploadLine sessionId={step.sessionId} />
      <ActionButton
        variant="green"
        icon="forward"
        title={t(isMovingOn ? 'liveness.selfie.movingOn' : 'liveness.selfie.continue')}
        disabled={isTaking}
        onPress={step.proceed}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  top: {position: 'absolute', top: space.m, left: space.s, right: space.s},
  centred: {alignSelf: 'center'},
  below: {position: 'absolute', bottom: space.m, left: space.m, right: space.m, alignItems: 'center'},
  retake: {backgroundColor: color.cameraRetake},
  panel: {flex: 1, paddingTop: space.m, paddingHorizontal: space.gutter, gap: space.m},
});

import {Image, StyleSheet, View} from 'react-native';
import {useStepBack} from '../../../core/navigation/useStepBack';
import {useT} from '../../../i18n';
import {ActionButton, CameraLayout, color, space, Txt} from '../../../ui';
import '../texts/camera';
import '../texts/forms';
import {PHOTO_PROBLEM_WORDS} from './photoCheck';
import type {FormPhoto} from './prepareFormPhoto';

interface FormPhotoReviewProps {
  shot: FormPhoto;
  formType: string;
  /** The polling station of the form. */
  station: string;
  busy: boolean;
  onSend: () => void;
  onRetake: () => void;
}

/** Shows the photo before it is sent. One with a problem can be sent too: the agent may not get a better one. */
export function FormPhotoReview({shot, formType, station, busy, onSend, onRetake}: FormPhotoReviewProps) {
  const {t} = useT();
  useStepBack(true, onRetake);
  const {uri, problem} = shot;
  const words = problem && PHOTO_PROBLEM_WORDS[problem];
  const retake = {title: t('agent.cam.retake'), onPress: onRetake, disabled: busy};
  const send = {onPress: onSend, loading: busy};
  return (
    <CameraLayout
      title={t('agent.form.name', {form: formType})}
      left="back"
      leftLabel={t('agent.cam.retake')}
      onLeft={onRetake}
      bottomHeight={250}
      bottom={
        <View style={styles.panel}>
          <View accessibilityLiveRegion="polite">
            <Txt variant="section" align="center" color={words ? color.signal : color.mint}>
              {t(words ? words.title : 'agent.cam.looksGood')}
            </Txt>
            <Txt align="center" color={color.white}>
              {t(words ? words.line : 'agent.cam.checkNumbers')}
            </Txt>
            <Txt variant="small" align="center" color={color.onInk74}>
              {station}
            </Txt>
          </View>
          {words ? (
            <>
              <ActionButton variant="green" leadingIcon="camera" {...retake} />
              <ActionButton variant="lineOnInk" height={50} title={t('agent.cam.sendAnyway')} {...send} />
            </>
          ) : (
            <>
              <ActionButton variant="green" leadingIcon="send" title={t('common.send')} {...send} />
              <ActionButton variant="lineOnInk" height={50} {...retake} />
            </>
          )}
        </View>
      }
    >
      <Image
        source={{uri}}
        resizeMode="contain"
        accessibilityLabel={t('agent.cam.photoOf', {form: formType})}
        style={styles.photo}
      />
    </CameraLayout>
  );
}

const styles = StyleSheet.create({
  panel: {flex: 1, justifyContent: 'center', gap: space.s, paddingHorizontal: space.gutter},
  photo: {flex: 1},
});

import {type ComponentProps, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {Camera} from '../../platform/camera';
import {color, space} from '../../ui';
import {InkNote} from './InkNote';
import './texts';

/** Shows the camera's picture or, while the camera doesn't open, a note. Once it opens, the picture appears by itself. */
export function Preview({onReady, onError, ...camera}: ComponentProps<typeof Camera>) {
  const {t} = useT();
  const [hasFailed, setHasFailed] = useState(false);
  return (
    <>
      <Camera
        {...camera}
        onReady={() => {
          setHasFailed(false);
          onReady?.();
        }}
        onError={error => {
          setHasFailed(true);
          onError?.(error);
        }}
      />
      {hasFailed && (
        <View pointerEvents="none" style={styles.place}>
          <InkNote style={styles.note}>{t('phone.cameraTaken')}</InkNote>
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  // Above the guides, which are useless without a picture.
  place: {...StyleSheet.absoluteFill, zIndex: 1, justifyContent: 'center', padding: space.xxl},
  note: {backgroundColor: color.cameraNote},
});

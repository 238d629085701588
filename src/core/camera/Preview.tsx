import {type ComponentProps, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {Camera} from '../../platform/camera';
import {color, space} from '../../ui';
import {InkNote} from './InkNote';
import './texts';

/** The camera's picture or, while the phone doesn't give it, why there is none. It comes by itself once it can. */
export function Preview({onReady, onError, ...camera}: ComponentProps<typeof Camera>) {
  const {t} = useT();
  const [isTaken, setIsTaken] = useState(false);
  return (
    <>
      <Camera
        {...camera}
        onReady={() => {
          setIsTaken(false);
          onReady?.();
        }}
        onError={error => {
          setIsTaken(true);
          onError?.(error);
        }}
      />
      {isTaken && (
        <View pointerEvents="none" style={styles.place}>
          <InkNote style={styles.note}>{t('phone.cameraTaken')}</InkNote>
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  // Over the guides, which have nothing to guide then.
  place: {...StyleSheet.absoluteFill, zIndex: 1, justifyContent: 'center', padding: space.xxl},
  note: {backgroundColor: color.cameraNote},
});

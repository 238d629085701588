import {useState} from 'react';
import {Image, Modal, StyleSheet} from 'react-native';
import {useT} from '../../i18n';
import {CameraLayout, FailedState} from '../../ui';
import '../texts/chat';

/** Shows one photo as large as the screen. */
export function PhotoViewer({url, onClose}: {url: string | null; onClose: () => void}) {
  const {t} = useT();
  return (
    <Modal
      visible={url !== null}
      animationType="fade"
      accessibilityLabel={t('chat.photo')}
      onRequestClose={onClose}
    >
      <CameraLayout onLeft={onClose}>{url && <Photo url={url} />}</CameraLayout>
    </Modal>
  );
}

function Photo({url}: {url: string}) {
  const {t} = useT();
  const [hasFailed, setHasFailed] = useState(false);
  if (hasFailed) {
    return <FailedState bare onInk body={null} onRetry={() => setHasFailed(false)} style={styles.failed} />;
  }
  return (
    <Image
      source={{uri: url}}
      resizeMode="contain"
      accessibilityLabel={t('chat.photo')}
      onError={() => setHasFailed(true)}
      style={styles.photo}
    />
  );
}

const styles = StyleSheet.create({photo: {flex: 1}, failed: {flex: 1, justifyContent: 'center'}});

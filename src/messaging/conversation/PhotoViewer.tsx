import {Image, Modal, StyleSheet} from 'react-native';
import {useT} from '../../i18n';
import {CameraChrome} from '../../ui';
import '../texts/chat';

/** One photo, as large as the screen. */
export function PhotoViewer({url, onClose}: {url: string | null; onClose: () => void}) {
  const {t} = useT();
  return (
    <Modal
      visible={url !== null}
      animationType="fade"
      accessibilityLabel={t('chat.photo')}
      onRequestClose={onClose}
    >
      <CameraChrome onLeft={onClose}>
        {url && (
          <Image
            source={{uri: url}}
            resizeMode="contain"
            accessibilityLabel={t('chat.photo')}
            style={styles.photo}
          />
        )}
      </CameraChrome>
    </Modal>
  );
}

const styles = StyleSheet.create({photo: {flex: 1}});

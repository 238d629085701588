import {useRef, useState} from 'react';
import {Image, Modal, Pressable, StyleSheet, View} from 'react-native';
import {CameraGate} from '../../core/camera/CameraGate';
import {Preview} from '../../core/camera/Preview';
import {useRequest} from '../../core/requests/useRequest';
import {useT} from '../../i18n';
import {type CameraHandle, useCameraAccess} from '../../platform/camera';
import {deleteFile} from '../../platform/Files';
import {Button, CameraLayout, color, radius, space, Txt} from '../../ui';
import '../texts/chat';
import '../texts/conversation';

export interface TakenPhoto {
  uri: string;
  name: string;
  type: string;
}

interface ChatCameraProps {
  onClose: () => void;
  onDone: (photo: TakenPhoto) => void;
}

/** Takes one photo for a message. Starts with the live picture each time it opens. */
export function ChatCamera({visible, ...camera}: ChatCameraProps & {visible: boolean}) {
  const {t} = useT();
  return (
    <Modal
      visible={visible}
      animationType="slide"
      accessibilityLabel={t('chat.photo')}
      onRequestClose={camera.onClose}
    >
      {visible && <OpenCamera {...camera} />}
    </Modal>
  );
}

function OpenCamera({onClose, onDone}: ChatCameraProps) {
  const {t} = useT();
  const [photo, setPhoto] = useState<string | null>(null);
  const takeAgain = () => {
    if (photo) void deleteFile(photo).catch(() => {});
    setPhoto(null);
  };
  const confirm = (uri: string) => onDone({uri, name: `photo-${Date.now()}.jpg`, type: 'image/jpeg'});
  return (
    <CameraGate
      camera={useCameraAccess('back')}
      screenTitle={t('chat.photo')}
      onBack={onClose}
      missing={{title: t('chat.cam.none'), body: t('chat.cam.noneBody'), icon: 'camera'}}
      refused={{
        title: t('chat.cam.allowTitle'),
        body: t('chat.cam.allowBody'),
        actionLabel: t('chat.cam.allow'),
      }}
      checking={<CameraLayout title={t('chat.photo')} onLeft={onClose} />}
    >
      {photo ? (
        <TakenView photo={photo} onClose={onClose} onAgain={takeAgain} onUse={() => confirm(photo)} />
      ) : (
        <LiveView onClose={onClose} onTaken={setPhoto} />
      )}
    </CameraGate>
  );
}

interface TakenViewProps {
  photo: string;
  onClose: () => void;
  onAgain: () => void;
  onUse: () => void;
}

function TakenView({photo, onClose, onAgain, onUse}: TakenViewProps) {
  const {t} = useT();
  return (
    <CameraLayout
      title={t('chat.photo')}
      onLeft={onClose}
      bottomHeight={110}
      bottom={
        <View style={styles.choice}>
          <Button
            variant="ghostOnInk"
            leadingIcon="retry"
            title={t('chat.cam.again')}
            onPress={onAgain}
            style={styles.half}
          />
          <Button leadingIcon="check" title={t('chat.cam.use')} onPress={onUse} style={styles.half} />
        </View>
      }
    >
      <Image
        source={{uri: photo}}
        resizeMode="contain"
        accessibilityLabel={t('chat.cam.yours')}
        style={styles.fill}
      />
    </CameraLayout>
  );
}

function LiveView({onClose, onTaken}: {onClose: () => void; onTaken: (uri: string) => void}) {
  const {t} = useT();
  const camera = useRef<CameraHandle>(null);
  const [isOpening, setIsOpening] = useState(true);
  const opened = () => setIsOpening(false);
  const {busy, failure, send} = useRequest();
  const take = () => send(async () => onTaken((await camera.current!.takePhoto()).path));
  return (
    <CameraLayout
      title={t('chat.photo')}
      onLeft={onClose}
      bottomHeight={150}
      bottom={
        <View style={styles.panel}>
          {failure !== null && (
            <Txt accessibilityRole="alert" color={color.white}>
              {t('chat.cam.noPhoto')}
            </Txt>
          )}
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t('chat.cam.take')}
            disabled={isOpening || busy}
            onPress={take}
            style={[styles.shutter, (isOpening || busy) && {opacity: 0.7}]}
          >
            <View style={styles.disc} />
          </Pressable>
        </View>
      }
    >
      <Preview ref={camera} side="back" onReady={opened} />
    </CameraLayout>
  );
}

const styles = StyleSheet.create({
  fill: {flex: 1},
  choice: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.gutter,
  },
  half: {flex: 1, alignSelf: 'center'},
  panel: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: space.s},
  shutter: {
    width: 78,
    height: 78,
    borderRadius: radius.full,
    borderWidth: 4,
    borderColor: color.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  disc: {width: 60, height: 60, borderRadius: radius.full, backgroundColor: color.white},
});

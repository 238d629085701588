import {useNavigation} from '@react-navigation/native';
import {useRef, useState} from 'react';
import {ActivityIndicator, StyleSheet, View} from 'react-native';
import {apiClient} from '../core/api/apiClient';
import {allowCamera} from '../core/camera/cameraPermission';
import {Preview} from '../core/camera/Preview';
import {discardSnapshot, resizeForUpload} from '../core/camera/visionBridge';
import {useParams} from '../core/navigation/useParams';
import {useStepBack} from '../core/navigation/useStepBack';
import {asRecord, asText} from '../core/readers';
import {useRequest} from '../core/requests/useRequest';
import {useT} from '../i18n';
import '../identity/texts/document';
import {type CameraHandle, useCameraAccess} from '../platform/camera';
import {Button, CameraLayout, color, LiveChip, space, Txt, useAnnounced} from '../ui';
import {askToCancelVote} from './askToCancelVote';
import {backTo} from './backTo';
import {openNextVoteStep} from './openNextVoteStep';
import type {StationVote} from './records';
import {stationErrorText} from './stationRules';
import {useStationStore} from './stationStore';
import './texts';
import {updateVote} from './stationVote';

/** The officer photographs the member's face, then her ID card; the server compares them. */
export function StationVoteCaptureScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const isId = useParams('StationVoteCapture').kind === 'id';
  const vote = useStationStore(station => station.vote);
  const [cameraSide, setCameraSide] = useState<'front' | 'back'>(isId ? 'back' : 'front');
  const {access, ask} = useCameraAccess(cameraSide);
  const camera = useRef<CameraHandle>(null);
  const [isReady, setIsReady] = useState(false);
  const {busy, failure, send} = useRequest();
  const stop = () => askToCancelVote(() => backTo(navigation, 'StationHome'));
  useStepBack(true, stop);
  useAnnounced(busy ? t('station.vote.checking') : null);

  const photographAndCompare = async ({checkId}: StationVote): Promise<StationVote | null> => {
    if (!camera.current) throw new Error(t('station.vote.allowCamera'));
    const {path} = await camera.current.takePhoto();
    const photos = [path];
    try {
      const {uri} = await resizeForUpload(path, isId ? 1600 : 1280, 85);
      photos.push(uri);
      const answer = asRecord(
        await (isId ? apiClient.stationVoteDocument(checkId, uri) : apiClient.stationVoteFace(checkId, uri)),
      );
      if (answer.passed !== true) throw new Error(asText(answer.error) || t('station.vote.noMatch'));
      return updateVote(checkId, isId ? {documentPassed: true} : {facePassed: true});
    } finally {
      new Set(photos).forEach(discardSnapshot);
    }
  };
  const takePhoto = () => {
    if (!vote) return;
    void send(
      () => photographAndCompare(vote),
      checked => checked && openNextVoteStep(navigation, checked),
    );
  };
  const title = t(isId ? 'station.vote.idTitle' : 'station.vote.faceTitle');

  return (
    <CameraLayout
      title={title}
      leftLabel={t('station.vote.stop')}
      onLeft={stop}
      bottom={
        <View style={styles.panel}>
          {failure == null ? (
            <Txt variant="strongS" align="center" color={color.white}>
              {t(isId ? 'station.vote.idLine' : 'station.vote.faceLine')}
            </Txt>
          ) : (
            <Txt accessibilityRole="alert" variant="strongS" align="center" color={color.signal}>
              {stationErrorText(failure)}
            </Txt>
          )}
          <View style={styles.buttons}>
            <Button
              onInk
              variant="secondary"
              title={t('station.vote.switchCamera')}
              disabled={busy}
              onPress={() => {
                setIsReady(false);
                setCameraSide(cameraSide === 'front' ? 'back' : 'front');
              }}
              style={styles.button}
            />
            <Button
              onInk
              title={t(busy ? 'station.vote.checking' : 'station.vote.takePhoto')}
              disabled={busy || access !== 'allowed' || !isReady}
              onPress={takePhoto}
              style={styles.button}
            />
          </View>
        </View>
      }
    >
      {access === 'allowed' && (
        <Preview key={cameraSide} ref={camera} side={cameraSide} onReady={() => setIsReady(true)} />
      )}
      {access !== 'allowed' && access !== 'checking' && (
        <View style={styles.panel}>
          <Txt align="center" color={color.white}>
            {t(access === 'missing' ? 'station.vote.noCamera' : 'station.vote.allowCamera')}
          </Txt>
          {access !== 'missing' && (
            <Button onInk title={t('kyc.doc.allowAction')} onPress={() => void allowCamera(ask)} />
          )}
        </View>
      )}
      <View pointerEvents="none" style={styles.chip}>
        <LiveChip label={vote?.member.fullName || title} style={{alignSelf: 'center'}} />
      </View>
      {busy && (
        <View style={styles.veil}>
          <ActivityIndicator size="large" color={color.white} />
        </View>
      )}
    </CameraLayout>
  );
}

const styles = StyleSheet.create({
  panel: {flex: 1, justifyContent: 'center', gap: space.m, padding: space.gutter},
  buttons: {flexDirection: 'row', gap: space.m},
  button: {flex: 1},
  chip: {position: 'absolute', top: space.m, left: space.m, right: space.m},
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.cameraLabel,
  },
});

import {StackActions, useNavigation} from '@react-navigation/native';
import {useEffect, useRef, useState} from 'react';
import {ActivityIndicator, StyleSheet, View} from 'react-native';
import {discardSnapshot, startLineCounter} from '../../../core/camera/visionBridge';
import {useParams} from '../../../core/navigation/useParams';
import {useWhenFocused} from '../../../core/navigation/useWhenFocused';
import {useRequest} from '../../../core/requests/useRequest';
import {useT} from '../../../i18n';
import type {CameraHandle} from '../../../platform/camera';
import {useIsScreenVisible} from '../../../platform/useIsScreenVisible';
import {ActionButton, CameraLayout, color, space, Txt} from '../../../ui';
import {alertNotSaved} from '../alertNotSaved';
import {AgentCamera} from '../camera/AgentCamera';
import {Shutter} from '../camera/Shutter';
import {formJob} from '../jobs';
import {stationForm} from '../records';
import '../texts/camera';
import '../texts/forms';
import {useOpenedPost, useReport} from '../useAgent';
import {stationLine} from '../workflow';
import {NoStation} from './AgentFormsScreen';
import {FormFrame} from './FormFrame';
import {FormPhotoReview} from './FormPhotoReview';
import {shortRaceName} from './formRules';
import {type FormPhoto, prepareFormPhoto} from './prepareFormPhoto';

/** The line counter ends after a minute without a call. On a cheap phone, it then starts too slowly to check the photo. */
const KEEP_COUNTER_MS = 45_000;

/** Photographs the result form of one race, checks whether it can be read, and queues it. */
export function AgentFormCameraScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {race, postingId} = useParams('AgentFormCamera');
  const post = useOpenedPost(postingId);
  const save = useReport(post);
  const camera = useRef<CameraHandle>(null);
  const photoRequest = useRequest();
  const sendRequest = useRequest();
  const [isReady, setIsReady] = useState(false);
  const [shot, setShot] = useState<FormPhoto | null>(null);
  // While the agent looks at her photo, the counter may end. A cheap phone could run out of memory and close the page, and
  // the photo isn't saved yet.
  const needsCounter = useIsScreenVisible() && !shot;
  useEffect(() => {
    if (!needsCounter) return;
    startLineCounter();
    const timer = setInterval(startLineCounter, KEEP_COUNTER_MS);
    return () => clearInterval(timer);
  }, [needsCounter]);

  // Back from the form's page must lead to the list, not to the camera.
  const toForm = useWhenFocused((jobId: string) =>
    navigation.dispatch(StackActions.replace('AgentForm', {race, postingId: post?.posting.id, jobId})),
  );

  const stationRace = post?.races.find(entry => entry.race === race);
  const formType = stationRace?.formType || stationForm(race);
  const form = t('agent.form.name', {form: formType});
  const station = post?.posting.station;
  if (!post || !station) return <NoStation title={form} />;

  const take = () => {
    const ready = camera.current;
    if (ready) void photoRequest.send(async () => prepareFormPhoto(await ready.takePhoto()), setShot);
  };
  const submit = ({uri}: FormPhoto) => {
    const {electionId, posting} = post;
    const fields = {postingId: posting.id, race, level: 'STATION', formType, areaCode: station.code} as const;
    const photo = {uri, type: 'image/jpeg'};
    void sendRequest.send(
      () => save(formJob(electionId, fields, photo, stationLine(posting), stationRace?.formId)),
      toForm,
      alertNotSaved,
    );
  };

  if (shot) {
    return (
      <FormPhotoReview
        shot={shot}
        formType={formType}
        station={stationLine(post.posting)}
        busy={sendRequest.busy}
        onSend={() => submit(shot)}
        onRetake={() => {
          // The queue still needs a photo that is being saved.
          if (!sendRequest.busy) discardSnapshot(shot.uri);
          setIsReady(false);
          setShot(null);
        }}
      />
    );
  }
  const short = shortRaceName(race);
  return (
    <CameraLayout
      title={short ? `${form} · ${t(short)}` : form}
      onLeft={navigation.goBack}
      flashOff
      bottomHeight={190}
      tallSubject
      bottom={
        <View style={styles.panel}>
          <Txt variant="cameraLine" align="center" color={color.white} accessibilityLiveRegion="polite">
            {t(photoRequest.failure ? 'agent.cam.failed' : 'agent.cam.fitForm')}
          </Txt>
          {photoRequest.busy ? (
            <ActivityIndicator aria-hidden size="large" color={color.white} style={styles.busy} />
          ) : (
            <Shutter busy={!isReady} onPress={take} />
          )}
        </View>
      }
    >
      <AgentCamera
        ref={camera}
        reason={t('agent.cam.neededForm')}
        onReady={() => setIsReady(true)}
        fallback={
          post.election.smsShortCode !== '' && (
            <ActionButton
              variant="lineOnInk"
              leadingIcon="message"
              title={t('agent.form.smsOffer')}
              onPress={() =>
                navigation.dispatch(
                  StackActions.replace('AgentForm', {race, postingId: post.posting.id, withoutPhoto: true}),
                )
              }
            />
          )
        }
      >
        <FormFrame label={form} />
      </AgentCamera>
    </CameraLayout>
  );
}

const styles = StyleSheet.create({
  panel: {flex: 1, justifyContent: 'center', gap: space.l, padding: space.gutter},
  busy: {height: 84},
});

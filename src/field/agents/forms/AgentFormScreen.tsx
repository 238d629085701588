import {StackActions, useNavigation} from '@react-navigation/native';
import {useEffect, useLayoutEffect, useRef, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {now as clockNow} from '../../../core/clock';
import {useParams} from '../../../core/navigation/useParams';
import {useStepBack} from '../../../core/navigation/useStepBack';
import {useClock} from '../../../core/useClock';
import {useT} from '../../../i18n';
import {comeIntoView} from '../../../platform/comeIntoView';
import {elementOf} from '../../../platform/elementOf';
import {letPressesThrough} from '../../../platform/letPressesThrough';
import {ActionButton, Card, CardHeader, color, space, Txt} from '../../../ui';
import {isWaiting} from '../../sending/jobWords';
import {AgentScreen} from '../AgentScreen';
import {JobSteps} from '../JobSteps';
import {type PollingStation, stationForm} from '../records';
import '../texts/camera';
import '../texts/forms';
import '../texts/frame';
import {useOpenedPost} from '../useAgent';
import {type AgentPostEntry, stationLine} from '../workflow';
import {NoStation} from './AgentFormsScreen';
import {FiguresCard} from './FiguresCard';
import {FormHead} from './FormHead';
import {FormStatus, TakeAgain} from './FormStatus';
import {readFigures} from './figures';
import {canTypeFigures, isSettled, shouldOfferSms, smsText} from './formRules';
import {type FormMode, formStep} from './formStep';
import {OpenSms, SmsCard} from './SmsCard';
import {useFigures} from './useFigures';
import {useResultForm} from './useResultForm';
import {useSendFigures} from './useSendFigures';

/** Follows one result form from its photo to headquarters' decision. */
export function AgentFormScreen() {
  const {t} = useT();
  const {race, postingId} = useParams('AgentForm');
  const post = useOpenedPost(postingId);
  const station = post?.posting.station;
  return post && station ? (
    <StationForm post={post} station={station} />
  ) : (
    <NoStation title={t('agent.form.name', {form: stationForm(race)})} />
  );
}

function StationForm({post, station}: {post: AgentPostEntry; station: PollingStation}) {
  const {t} = useT();
  const navigation = useNavigation();
  const opened = useParams('AgentForm');
  const {race} = opened;
  const {posting, election} = post;
  const followed = useResultForm(post, station, opened);
  const {formType, candidates, form, formId, photoJob, figuresJob, status} = followed;
  const [mode, setMode] = useState<FormMode>(opened.withoutPhoto && !isSettled(status) ? 'sms' : 'photo');
  const step = formStep({...followed, mode});
  const isCorrecting = step === 'correctFigures';

  // Typed figures belong to one photo. Figures that were sent are filled in again, because the agent may have to
  // correct them after a refusal, or send them by SMS if there is no signal.
  const figures = useFigures(
    isCorrecting
      ? // With the current form's id, a colleague's newer photo would empty the fields while the agent types.
        `again.${followed.firstFormId}`
      : ((figuresJob ?? photoJob)?.id ?? opened.formId ?? `${posting.id} ${race}`),
    candidates,
    (isCorrecting && !figuresJob?.rejected && form?.agentFigures) || readFigures(figuresJob?.fields),
  );
  const {busy, sendFigures} = useSendFigures({
    post,
    race,
    followed,
    figures,
    isCorrection: isCorrecting,
    onSent: () => setMode('sent'),
  });

  const body = useRef<View>(null);
  useEffect(() => {
    // The photo above can push the figures out of view.
    if (mode !== 'photo' && followed.photo) comeIntoView(body.current);
  }, [mode]);
  const isPhotoCardShown = photoJob !== null && photoJob.status !== 'received';
  const hasPhoto = Boolean(followed.photo);
  useLayoutEffect(() => {
    // Fields and buttons have moved, maybe by themselves. The agent's tap could put a candidate's votes into another
    // candidate's field, or open the camera in place of sending the numbers.
    letPressesThrough(elementOf(body.current).parentElement!);
  }, [step, isPhotoCardShown, hasPhoto]);
  const backToPhoto = () => {
    // Corrections that stay would later look like the numbers that were sent.
    if (isCorrecting) figures.clear();
    setMode('photo');
  };
  useStepBack(step === 'sendSms' || isCorrecting, backToPhoto);
  const toCamera = () =>
    navigation.dispatch(StackActions.replace('AgentFormCamera', {race, postingId: posting.id}));

  const [openedAt] = useState(clockNow);
  const now = useClock();
  const isSmsOffered =
    // Don't offer an SMS while the agent corrects her numbers: it would carry the old ones.
    !isCorrecting &&
    !isSettled(status) &&
    (opened.withoutPhoto ||
      shouldOfferSms({
        photoJob,
        figuresJob,
        areFiguresTyped: figures.complete !== null,
        isReading: formId !== null && followed.isReading,
        lastAnswerAt: followed.lastAnswerAt.current,
        openedAt,
        now,
      }));
  // The status of a rejected form has its own button "Take it again", but isn't shown while numbers wait to be sent.
  const isNewPhotoOffered =
    form?.status === 'REJECTED'
      ? figuresJob !== null && isWaiting(figuresJob)
      : form !== null && form.status !== 'VERIFIED';

  const title = t('agent.form.name', {form: formType});
  const head = {race, station: stationLine(posting), formType, photo: followed.photo};
  const needsNumbersForNewerPhoto = followed.isPhotoReplaced && figuresJob?.meta.formId !== formId;
  const problem = needsNumbersForNewerPhoto
    ? step !== 'readStatus' && t('agent.form.newerPhoto')
    : figuresJob?.rejected && figuresJob.error;
  // Once headquarters has decided on the form, it no longer matters why the numbers were refused.
  const refusal = canTypeFigures(status) && problem && (
    <Txt accessibilityRole="alert" color={color.signalDeep}>
      {problem}
    </Txt>
  );

  if (step === 'sendSms') {
    const sms = smsText(station.code, race, figures.counts, figures.rejected);
    return (
      <AgentScreen
        title={title}
        page="sms"
        onBack={backToPhoto}
        footer={<OpenSms shortCode={election.smsShortCode} text={sms} />}
      >
        <FormHead {...head} status={null} />
        <View ref={body} style={styles.body}>
          <FiguresCard title={t('agent.form.smsNumbers')} candidates={candidates} figures={figures} />
          <SmsCard shortCode={election.smsShortCode} text={sms} onBack={backToPhoto} />
        </View>
        {refusal}
      </AgentScreen>
    );
  }
  return (
    <AgentScreen
      title={title}
      // Headquarters may decide while the agent is correcting her numbers. Then the page shows the photo again.
      page={mode === 'correcting' && !isCorrecting ? 'photo' : mode}
      onBack={isCorrecting ? backToPhoto : undefined}
      footer={
        (isCorrecting || step === 'typeFigures') && (
          <ActionButton
            variant="green"
            leadingIcon="send"
            title={t('agent.form.sendNumbers')}
            disabled={!figures.complete}
            loading={busy}
            onPress={sendFigures}
          />
        )
      }
    >
      <FormHead {...head} status={status} />
      <View ref={body} style={styles.body}>
        {isPhotoCardShown && (
          <Card>
            <CardHeader title={t('agent.media.photo')} />
            <JobSteps job={photoJob} />
          </Card>
        )}
        {step === 'takePhoto' && (
          <ActionButton
            variant="green"
            leadingIcon="camera"
            title={t('agent.ui.takePhoto')}
            onPress={toCamera}
          />
        )}
        {step === 'retakePhoto' && status !== 'VERIFIED' && <TakeAgain onPress={toCamera} />}
        {step === 'typeFigures' && (
          <FiguresCard
            title={t('agent.form.typeNumbers')}
            hint={t('agent.form.fromPaper')}
            candidates={candidates}
            figures={figures}
          />
        )}
        {isCorrecting && (
          <>
            <FiguresCard
              title={t('agent.form.checkPaper')}
              candidates={candidates}
              figures={figures}
              compareWith={form}
            />
            <ActionButton variant="line" title={t('common.cancel')} onPress={backToPhoto} />
          </>
        )}
        {step === 'readStatus' && (
          <View accessibilityLiveRegion="polite" style={styles.body}>
            <FormStatus
              form={form}
              figuresJob={figuresJob?.rejected ? null : figuresJob}
              onCheckAgain={() => setMode('correcting')}
              onTakeAgain={toCamera}
            />
          </View>
        )}
      </View>
      {refusal}
      {isSmsOffered &&
        (election.smsShortCode ? (
          <ActionButton
            variant="line"
            leadingIcon="message"
            title={t('agent.form.smsOffer')}
            onPress={() => setMode('sms')}
          />
        ) : (
          <Txt>{t('agent.form.noSignalWhile')}</Txt>
        ))}
      {isNewPhotoOffered && (
        <ActionButton
          // The key makes a new button, which ignores the second tap of a double tap on "Send numbers".
          key={step}
          variant="line"
          leadingIcon="camera"
          title={t('agent.form.newPhoto')}
          onPress={toCamera}
        />
      )}
    </AgentScreen>
  );
}

const styles = StyleSheet.create({
  body: {gap: space.sheetGap},
});

import {StackActions, useNavigation} from '@react-navigation/native';
import {useEffect, useRef, useState} from 'react';
import {Alert, Image, StyleSheet, View} from 'react-native';
import {now as clockNow} from '../../../core/clock';
import {useParams} from '../../../core/navigation/useParams';
import {useStepBack} from '../../../core/navigation/useStepBack';
import {useRequest} from '../../../core/requests/useRequest';
import {useClock} from '../../../core/useClock';
import {useT} from '../../../i18n';
import {comeIntoView} from '../../../platform/comeIntoView';
import {ActionButton, Card, CardHeader, color, PageTitle, Pill, space, Txt} from '../../../ui';
import {isWaiting} from '../../sending/jobWords';
import {AgentScreen} from '../AgentScreen';
import {alertNotSaved} from '../alertNotSaved';
import {JobSteps} from '../JobSteps';
import {formConfirmJob} from '../jobs';
import {type PollingStation, stationForm} from '../records';
import '../texts/camera';
import '../texts/forms';
import '../texts/frame';
import {useOpenedPost, useReport} from '../useAgent';
import {type AgentPostEntry, stationLine} from '../workflow';
import {NoStation} from './AgentFormsScreen';
import {FiguresCard} from './FiguresCard';
import {FormStatus, TakeAgain} from './FormStatus';
import {readFigures} from './figures';
import {
  canTypeFigures,
  formStatusWords,
  isSettled,
  shortRaceName,
  shouldOfferSms,
  smsText,
} from './formRules';
import {OpenSms, SmsCard} from './SmsCard';
import {useFigures} from './useFigures';
import {useResultForm} from './useResultForm';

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
  const {electionId, posting, election} = post;
  const followed = useResultForm(post, station, opened);
  const {formType, candidates, form, formId, photoJob, isPhotoRefused, figuresJob} = followed;
  const [mode, setMode] = useState<'photo' | 'sms' | 'again' | 'sent'>(
    opened.withoutPhoto && !isSettled(followed.status) ? 'sms' : 'photo',
  );
  // Headquarters may decide while the agent is typing.
  const isCorrecting = mode === 'again' && canTypeFigures(form?.status);
  // Typed figures belong to one photo. Sent ones are filled in, to correct refused ones or send waiting ones by SMS.
  const figures = useFigures(
    isCorrecting
      ? `again.${formId}`
      : ((figuresJob ?? photoJob)?.id ?? opened.formId ?? `${posting.id} ${race}`),
    candidates,
    (isCorrecting && !figuresJob?.rejected && form?.agentFigures) || readFigures(figuresJob?.fields),
  );
  const body = useRef<View>(null);
  useEffect(() => {
    // The photo above can push the figures out of view.
    if (mode !== 'photo' && followed.photo) comeIntoView(body.current);
  }, [mode]);
  const {busy, send} = useRequest();
  const save = useReport(post);

  const isPending = figuresJob !== null && !figuresJob.rejected;
  const backToPhoto = () => {
    // Otherwise these corrections would later look like the numbers that were sent.
    if (isCorrecting) figures.clear();
    setMode('photo');
  };
  useStepBack(mode === 'sms' || isCorrecting, backToPhoto);
  const mayType =
    isCorrecting ||
    (!isPending &&
      !form?.agentFigures &&
      canTypeFigures(followed.status) &&
      !isPhotoRefused &&
      Boolean(form || photoJob || formId));

  const [openedAt] = useState(clockNow);
  const now = useClock();
  const isSmsOffered =
    // Not while the agent corrects her numbers: the SMS would carry the old ones.
    !isCorrecting &&
    !isSettled(followed.status) &&
    (opened.withoutPhoto ||
      shouldOfferSms({
        photoJob,
        figuresJob,
        areFiguresTyped: figures.complete !== null || isPending,
        isReading: formId !== null && followed.isReading,
        lastAnswerAt: followed.lastAnswerAt.current,
        openedAt,
        now,
      }));
  const sms = smsText(station.code, race, figures.counts, figures.rejected);

  const toCamera = () =>
    navigation.dispatch(StackActions.replace('AgentFormCamera', {race, postingId: posting.id}));

  const sendFigures = () => {
    const about = {electionId, formType, race};
    const target = formId ? {...about, id: formId} : photoJob && {...about, afterJobId: photoJob.id};
    if (!figures.complete || !target) return;
    const payload = {
      ...figures.complete,
      registeredVoters: form?.registeredVoters,
      beforeReading: !isCorrecting,
    };
    void send(
      async () => {
        await save(formConfirmJob(target, payload, stationLine(posting), photoJob?.id));
        figures.clear();
      },
      () => setMode('sent'),
      alertNotSaved,
    );
  };
  const askAndSend = () => {
    const {sum, matches} = figures.check;
    if (matches) return sendFigures();
    const body = t('agent.form.noAddUpBody', {sum, total: figures.total ?? ''});
    Alert.alert(t('agent.form.noAddUp'), body, [
      {text: t('agent.form.checkAgain'), style: 'cancel'},
      {text: t('common.send'), onPress: sendFigures},
    ]);
  };

  const title = t('agent.form.name', {form: formType});
  const head = {race, station: stationLine(posting), formType, photo: followed.photo};
  const refusal = figuresJob?.rejected && figuresJob.error && (
    <Txt accessibilityRole="alert" color={color.signalDeep}>
      {figuresJob.error}
    </Txt>
  );

  if (mode === 'sms') {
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

  /** Shows the agent's next step, or the form's status if there is none. */
  const next = () => {
    if (!photoJob && !formId) {
      return (
        <ActionButton
          variant="green"
          leadingIcon="camera"
          title={t('agent.ui.takePhoto')}
          onPress={toCamera}
        />
      );
    }
    if (isPhotoRefused || (!form && followed.status === 'REJECTED')) {
      return followed.isNewPhotoWanted && <TakeAgain onPress={toCamera} />;
    }
    if (mayType) {
      return (
        <>
          <FiguresCard
            title={t(isCorrecting ? 'agent.form.checkPaper' : 'agent.form.typeNumbers')}
            hint={isCorrecting ? undefined : t('agent.form.fromPaper')}
            candidates={candidates}
            figures={figures}
            compareWith={isCorrecting ? form : null}
          />
          {isCorrecting && <ActionButton variant="line" title={t('common.cancel')} onPress={backToPhoto} />}
        </>
      );
    }
    return (
      <View accessibilityLiveRegion="polite" style={styles.body}>
        <FormStatus
          form={form}
          figuresJob={isPending ? figuresJob : null}
          onCheckAgain={() => setMode('again')}
          onTakeAgain={toCamera}
        />
      </View>
    );
  };
  // A rejected form's status has its own "Take it again", but is hidden while numbers wait to be sent.
  const offersNewPhoto =
    form?.status === 'REJECTED'
      ? figuresJob !== null && isWaiting(figuresJob)
      : form !== null && form.status !== 'VERIFIED';

  return (
    <AgentScreen
      title={title}
      page={mode === 'again' && !isCorrecting ? 'photo' : mode}
      onBack={isCorrecting ? backToPhoto : undefined}
      footer={
        mayType && (
          <ActionButton
            variant="green"
            leadingIcon="send"
            title={t('agent.form.sendNumbers')}
            disabled={!figures.complete}
            loading={busy}
            onPress={askAndSend}
          />
        )
      }
    >
      <FormHead {...head} status={followed.status} />
      <View ref={body} style={styles.body}>
        {photoJob && photoJob.status !== 'received' && (
          <Card>
            <CardHeader title={t('agent.media.photo')} />
            <JobSteps job={photoJob} />
          </Card>
        )}
        {next()}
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
      {offersNewPhoto && (
        <ActionButton
          variant="line"
          leadingIcon="camera"
          title={t('agent.form.newPhoto')}
          onPress={toCamera}
        />
      )}
    </AgentScreen>
  );
}

interface FormHeadProps {
  race: string;
  station: string;
  formType: string;
  photo: string | null | undefined;
  status: string | null | undefined;
}

/** Shows the form's race and station, its status and its photo. */
function FormHead({race, station, formType, photo, status}: FormHeadProps) {
  const {t} = useT();
  const short = shortRaceName(race);
  const words = status && formStatusWords(status);
  return (
    <>
      <View style={styles.heading}>
        <View style={styles.title}>
          <PageTitle title={short ? t(short) : race} line={station} />
        </View>
        {words && <Pill label={t(words.label)} tone={words.tone} />}
      </View>
      {photo && (
        <Image
          source={{uri: photo}}
          resizeMode="contain"
          accessibilityLabel={t('agent.cam.photoOf', {form: formType})}
          style={styles.photo}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  heading: {flexDirection: 'row', alignItems: 'flex-start', gap: space.m},
  title: {flex: 1, minWidth: 0},
  body: {gap: space.sheetGap},
  photo: {height: 260, borderRadius: 22, backgroundColor: color.camera},
});

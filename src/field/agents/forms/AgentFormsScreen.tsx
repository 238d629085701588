import {useNavigation} from '@react-navigation/native';
import {StyleSheet, View} from 'react-native';
import type {QueueJob} from '../../../core/queue/jobQueue';
import {useRefreshOnFocus} from '../../../core/requests/useRefreshOnFocus';
import {useT} from '../../../i18n';
import {color, EmptyState, HIDDEN_WHEN_ENLARGED, PageTitle, Pill, StateRow} from '../../../ui';
import {jobWords} from '../../sending/jobWords';
import {AgentScreen, EmptyPage} from '../AgentScreen';
import {useAgentStore} from '../agentStore';
import type {StationRace} from '../records';
import '../texts/forms';
import {useAgentJobs, useOpenedPost} from '../useAgent';
import {formOfRace, stationLine} from '../workflow';
import {formStatusWords, isSettled, shortRaceName} from './formRules';

/** Lists the result forms of the agent's station with their status. */
export function AgentFormsScreen() {
  const {t} = useT();
  const post = useOpenedPost();
  const jobs = useAgentJobs();
  const load = useAgentStore(store => store.load);
  useRefreshOnFocus(load);
  if (!post?.posting.station) return <NoStation title={t('agent.forms.title')} />;
  const {posting, races} = post;
  return (
    <AgentScreen title={t('agent.forms.title')}>
      <PageTitle title={t('agent.forms.order')} line={stationLine(posting)} />
      {races.length ? (
        races.map((race, index) => (
          <FormRow key={race.race} race={race} place={index + 1} jobs={jobs} postingId={posting.id} />
        ))
      ) : (
        <EmptyState icon="camera" title={t('agent.forms.none')} body={t('agent.forms.noneBody')} />
      )}
    </AgentScreen>
  );
}

/** Tells an agent without a polling station that she has no forms to send. */
export function NoStation({title}: {title: string}) {
  const {t} = useT();
  return (
    <EmptyPage
      title={title}
      icon="camera"
      reason={t('agent.forms.noStation')}
      body={t('agent.forms.noStationBody')}
    />
  );
}

interface FormRowProps {
  race: StationRace;
  /** The race's place in the order of counting, from 1. */
  place: number;
  jobs: readonly QueueJob[];
  postingId: string;
}

function FormRow({race, place, jobs, postingId}: FormRowProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const recordLoadedAt = useAgentStore(store => store.loadedAt);
  const {job, jobForm, status} = formOfRace(race, jobs, recordLoadedAt);
  const formWords = formStatusWords(status);
  const words = status || !job ? {label: t(formWords.label), tone: formWords.tone} : jobWords(job);
  const formId = jobForm?.id ?? race.formId ?? undefined;
  const short = shortRaceName(race.race);
  const open = () =>
    job || formId
      ? navigation.navigate('AgentForm', {race: race.race, postingId, jobId: job?.id, formId})
      : navigation.navigate('AgentFormCamera', {race: race.race, postingId});
  return (
    <StateRow
      state={words}
      eyebrowColor={STATE_INKS[words.tone]}
      leading={
        <View
          {...HIDDEN_WHEN_ENLARGED}
          style={[styles.tile, isSettled(status) && {backgroundColor: color.brand}]}
        >
          <Pill tone="ink" label={String(place)} style={{alignSelf: 'center'}} />
        </View>
      }
      title={t('agent.form.name', {form: race.formType})}
      subtitle={short ? t(short) : ''}
      chevron={false}
      onPress={open}
    />
  );
}

/** On phones, a status is coloured text instead of a pill. */
const STATE_INKS = {
  grey: color.ink3,
  amber: color.amberInk,
  warm: color.signalDeep,
  brand: color.brandDeep,
  ok: color.brandDeep,
};

const styles = StyleSheet.create({
  tile: {
    width: 56,
    height: 56,
    borderRadius: 18,
    backgroundColor: color.tileGreen,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

import {Alert} from 'react-native';
import {useRequest} from '../../../core/requests/useRequest';
import {useT} from '../../../i18n';
import {alertNotSaved} from '../alertNotSaved';
import {formConfirmJob} from '../jobs';
import '../texts/forms';
import {useReport} from '../useAgent';
import {type AgentPostEntry, stationLine} from '../workflow';
import type {Figures} from './useFigures';
import type {FollowedForm} from './useResultForm';

interface FiguresToSend {
  post: AgentPostEntry;
  race: string;
  followed: FollowedForm;
  figures: Figures;
  /** True if the agent corrects figures that she has sent before. */
  isCorrection: boolean;
  onSent: () => void;
}

/** Returns a function that sends the typed figures of a form. If they don't add up, it asks the agent first. */
export function useSendFigures({post, race, followed, figures, isCorrection, onSent}: FiguresToSend) {
  const {t} = useT();
  const {busy, send} = useRequest();
  const save = useReport(post);
  const {formType, form, formId, photoJob} = followed;

  const sendNow = () => {
    const about = {electionId: post.electionId, formType, race, postingId: post.posting.id};
    const target = formId ? {...about, id: formId} : photoJob && {...about, afterJobId: photoJob.id};
    if (!figures.complete || !target) return;
    const payload = {
      ...figures.complete,
      registeredVoters: form?.registeredVoters,
      beforeReading: !isCorrection,
    };
    void send(
      async () => {
        await save(formConfirmJob(target, payload, stationLine(post.posting), photoJob?.id));
        figures.clear();
      },
      onSent,
      alertNotSaved,
    );
  };
  const sendFigures = () => {
    const {sum, matches} = figures.check;
    if (matches) return sendNow();
    const body = t('agent.form.noAddUpBody', {sum, total: figures.total ?? ''});
    Alert.alert(t('agent.form.noAddUp'), body, [
      {text: t('agent.form.checkAgain'), style: 'cancel'},
      {text: t('common.send'), onPress: sendNow},
    ]);
  };
  return {busy, sendFigures};
}

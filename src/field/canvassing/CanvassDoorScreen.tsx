import {StackActions, useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {AccessibilityInfo, Linking} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {useInFront} from '../../core/navigation/useInFront';
import {useParams} from '../../core/navigation/useParams';
import {useStepBack} from '../../core/navigation/useStepBack';
import {useEnqueue} from '../../core/queue/useQueue';
import {useRequest} from '../../core/requests/useRequest';
import {useDraft} from '../../core/storage/useDraft';
import {
  ActionButton,
  Card,
  EmptyState,
  ErrorLine,
  GroupCard,
  PageTitle,
  Pill,
  TextField,
  ToggleRow,
  Txt,
} from '../../ui';
import {getLocationUnlessHidden, requestLocationPermission} from '../location';
import {discardReplaced} from '../sending/discardReplaced';
import {BigChoice} from './BigChoice';
import {CanvassScreen} from './CanvassScreen';
import {doorDraftName, useCanvassStore} from './canvassStore';
import {areaOf, asksQuestions, lastKnockLine, nextDoor} from './doorRules';
import {attemptBody, CANVASS_JOB, knockJob, MAX_NOTE_LENGTH} from './knocks';
import {OUTCOME_WORDS, OUTCOMES, type Outcome, type ScriptQuestion, type WalkListDoor} from './records';
import {useDoors} from './useDoors';

/** The door itself, a question by its index in the script, or the last page. */
type Step = 'door' | 'finish' | number;

interface DoorDraft {
  outcome: Outcome | null;
  answers: Record<string, string>;
  note: string;
  /** True while the knock is saved to the queue, which takes seconds if the phone has to find its location. */
  isSaving: boolean;
}

const EMPTY_DRAFT: DoorDraft = {outcome: null, answers: {}, note: '', isSaving: false};

const DRAFT_STORAGE = {
  // Don't store a knock that is being saved: it may be in the queue already, and after a restart the canvasser could
  // save it again.
  toStored: (draft: DoorDraft) => (draft.isSaving ? null : draft),
};

/** Records one knock at one door, in a few large steps. */
export function CanvassDoorScreen() {
  const navigation = useNavigation();
  const inFront = useInFront();
  const {listId, doorId} = useParams('CanvassDoor');
  const pkg = useCanvassStore(canvass => canvass.lists[listId]?.pkg);
  const shareLocation = useCanvassStore(canvass => canvass.shareLocation);
  const doors = useDoors(listId);
  const enqueue = useEnqueue();
  const {
    value: {outcome, answers, note, isSaving},
    openDraft,
  } = useDraft(doorDraftName(doorId), EMPTY_DRAFT, DRAFT_STORAGE);
  const draft = openDraft();
  /** Null until the canvasser presses an outcome on this page. */
  const [chosenStep, setStep] = useState<Step | null>(null);
  // Once the knock is saved, `outcome` is null and the page shows the door again, so that nothing is saved twice.
  const step = (outcome && chosenStep) ?? 'door';
  const {failure, send} = useRequest();

  const door = doors.find(({id}) => id === doorId);
  // Kept in the state, because the list may reload with other questions while the canvasser answers.
  const [questions] = useState(pkg?.campaign.script ?? []);
  const hasQuestions = outcome !== null && asksQuestions(outcome, questions.length);
  const back = () => {
    if (step === 'door') {
      // Delete what the canvasser has entered: the note may be about somebody else, and would be sent with the next
      // knock at this door. If she has only looked at the door this time, keep what she entered before.
      if (chosenStep !== null && !isSaving) draft.clear();
      return navigation.goBack();
    }
    if (isSaving) return;
    if (step === 'finish') return setStep(hasQuestions ? questions.length - 1 : 'door');
    setStep(step === 0 ? 'door' : step - 1);
  };
  useStepBack(outcome !== null, back);

  if (!door) {
    return (
      <CanvassScreen title="Door">
        <EmptyState icon="info" title="Not on this list" body="This person is no longer on your list." />
      </CanvassScreen>
    );
  }

  const save = () => {
    if (!outcome) return;
    void send(
      async () => {
        draft.change({isSaving: true});
        const location = shareLocation ? await getLocationUnlessHidden() : null;
        const attempt = attemptBody({
          doorId,
          outcome,
          note,
          // An earlier answer may belong to a question that is no longer asked.
          answers: hasQuestions ? Object.fromEntries(questions.map(({id}) => [id, answers[id] ?? ''])) : {},
          location,
        });
        const jobId = await enqueue(knockJob(listId, door, attempt)).catch(failure => {
          draft.change({isSaving: false});
          throw failure;
        });
        discardReplaced(
          jobId,
          ({kind, meta}) => kind === CANVASS_JOB && meta.listId === listId && meta.doorId === doorId,
        );
        draft.clear();
      },
      () => {
        if (!inFront()) return;
        const next = nextDoor(
          doors.map(other => (other.id === doorId ? {...other, lastOutcome: outcome} : other)),
          doorId,
        );
        if (!next) return navigation.goBack();
        navigation.dispatch(StackActions.replace('CanvassDoor', {listId, doorId: next.id}));
        // Screen readers read only the page's heading, which doesn't say whose door it is.
        AccessibilityInfo.announceForAccessibility(`Next door: ${next.name}`);
      },
    );
  };

  if (step === 'door') {
    const choose = (chosen: Outcome) => {
      draft.change({outcome: chosen});
      setStep(asksQuestions(chosen, questions.length) ? 0 : 'finish');
    };
    return (
      // The key makes a new back button, which ignores the second tap of a double tap. That tap would delete the note.
      <CanvassScreen key="door" title="Door" onBack={back}>
        <DoorHead door={door} />
        {OUTCOMES.map(choice => (
          <BigChoice
            key={choice}
            label={OUTCOME_WORDS[choice]}
            selected={choice === outcome}
            onPress={() => choose(choice)}
          />
        ))}
      </CanvassScreen>
    );
  }
  if (step === 'finish') {
    return (
      <CanvassScreen
        page={step}
        title="Save"
        onBack={back}
        footer={
          <ActionButton variant="green" leadingIcon="check" title="Save" loading={isSaving} onPress={save} />
        }
      >
        <PageTitle title={OUTCOME_WORDS[outcome!]} line={door.name} />
        <Card>
          <TextField
            label="Note"
            placeholder="Optional. Only your coordinators see it."
            value={note}
            editable={!isSaving}
            onChangeText={typed => draft.change({note: typed})}
            max={MAX_NOTE_LENGTH}
            multiline
          />
        </Card>
        <RoughLocationSwitch />
        {failure != null && (
          <ErrorLine text={messageOf(failure, 'Could not save this on the phone. Please try again.')} />
        )}
      </CanvassScreen>
    );
  }
  const question = questions[step]!;
  const answer = (choice: string) => {
    draft.change({answers: {...answers, [question.id]: choice}});
    setStep(step + 1 < questions.length ? step + 1 : 'finish');
  };
  return (
    <CanvassScreen
      page={`question ${step}`}
      title={`Question ${step + 1} of ${questions.length}`}
      onBack={back}
      footer={<ActionButton key={question.id} variant="line" title="Skip" onPress={() => answer('')} />}
    >
      <QuestionPage
        key={question.id}
        question={question}
        name={door.name}
        chosen={answers[question.id]}
        onChoose={answer}
      />
    </CanvassScreen>
  );
}

function DoorHead({door}: {door: WalkListDoor}) {
  const area = areaOf(door);
  return (
    <>
      <PageTitle title={door.name} line={area} />
      <Pill label={lastKnockLine(door)} tone={door.lastOutcome ? 'ok' : 'grey'} />
      {door.phone !== '' && (
        <ActionButton
          variant="line"
          leadingIcon="phone-call"
          title="Call"
          accessibilityLabel={`Call ${door.name}`}
          onPress={() => void Linking.openURL(`tel:${door.phone}`).catch(() => {})}
        />
      )}
    </>
  );
}

interface QuestionPageProps {
  question: ScriptQuestion;
  name: string;
  chosen: string | undefined;
  onChoose: (choice: string) => void;
}

const QuestionPage = ({question, name, chosen, onChoose}: QuestionPageProps) => (
  <>
    <Txt variant="bodyL">{name}</Txt>
    <PageTitle title={question.prompt} />
    {question.choices.map(choice => (
      <BigChoice key={choice} label={choice} selected={choice === chosen} onPress={() => onChoose(choice)} />
    ))}
  </>
);

/** The switch for a rough location. It stays on until it is switched off or the app restarts. */
function RoughLocationSwitch() {
  const shareLocation = useCanvassStore(canvass => canvass.shareLocation);
  const setShareLocation = useCanvassStore(canvass => canvass.setShareLocation);
  return (
    <GroupCard>
      <ToggleRow
        icon="map-pin"
        tone="green"
        title="Add my rough area"
        line="About 1 km, only on this knock. Off unless you turn it on."
        on={shareLocation}
        onChange={async on => setShareLocation(on && (await requestLocationPermission()))}
      />
    </GroupCard>
  );
}

import {useNavigation} from '@react-navigation/native';
import {Alert} from 'react-native';
import {isNotOffered, isUnanswered, messageOf} from '../core/api/ApiError';
import {rejectEmpty} from '../core/api/answers';
import {apiClient} from '../core/api/apiClient';
import {isFinalRefusal} from '../core/api/finalRefusal';
import {REGULATOR} from '../core/build/config';
import {useInFront} from '../core/navigation/useInFront';
import {LastUpdatedNote} from '../core/requests/LastUpdatedNote';
import {useActionFailure} from '../core/requests/useActionFailure';
import {useCachedRemote} from '../core/requests/useCachedRemote';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {useRemote} from '../core/requests/useRemote';
import {useRequest} from '../core/requests/useRequest';
import {currentOwner, isCurrentOwner} from '../core/session/WorkOwner';
import {forgetAnswer} from '../core/storage/cachedAnswers';
import {useDraft} from '../core/storage/useDraft';
import {shareOrSave} from '../platform/shareOrSave';
import {color, ErrorLine, GroupCard, GroupRow, Screen, SectionHeader, TextField, TopBar, Txt} from '../ui';
import {currentConsent} from './consent/consent';
import {AgreedTo} from './myData/AgreedTo';
import {readDataRequests} from './myData/dataRequests';
import {YourRequests} from './myData/YourRequests';

const MAX_DETAILS_LENGTH = 500;

const REQUEST_KINDS = [
  {
    key: 'CORRECTION',
    icon: 'pencil',
    tone: 'blue',
    title: 'Correct my data',
    line: 'Say what is wrong below',
  },
  {
    key: 'DELETION',
    icon: 'trash',
    tone: 'coral',
    title: 'Delete my data',
    line: 'They tell you what the law keeps',
  },
  {key: 'OBJECTION', icon: 'x', tone: 'amber', title: 'Stop using my data', line: 'Object to a use'},
  {
    key: 'ACCESS',
    icon: 'doc-check',
    tone: 'green',
    title: 'Everything they hold',
    line: 'A full copy from your organisation',
  },
] as const;

const EMPTY_DRAFT = {details: ''};

/** Runs an action. If only its response was lost, `isDone` asks the organisation whether it was done. */
async function ensureDone(action: () => Promise<unknown>, isDone: () => Promise<boolean>) {
  try {
    await action();
  } catch (error) {
    if (!isUnanswered(error) || !(await isDone().catch(() => false))) throw error;
  }
}

const isWithdrawn = async () => currentConsent(rejectEmpty(await apiClient.getMyConsent())) === null;

/** Shows what the member agreed to, and what she can ask about her data. This page is in English only. */
export function MyDataScreen() {
  const navigation = useNavigation();
  const consent = useCachedRemote('consent', apiClient.getMyConsent, answer => ({
    record: currentConsent(answer),
  }));
  const requests = useRemote(readDataRequests);
  const {
    value: {details},
    openDraft,
  } = useDraft('dataRequest', EMPTY_DRAFT);
  const {busy, send} = useRequest();
  // What the organisation refuses to show counts as loaded, because it will never load.
  const isLoaded = [consent, requests].every(({data, error}) => data || isFinalRefusal(error));
  const {idempotencyKey, failure, setFailure} = useActionFailure(
    isLoaded ? [consent.data, requests.data] : undefined,
  );

  const reloadBoth = () => {
    void consent.reload();
    void requests.reload();
  };
  useRefreshOnFocus(reloadBoth);

  const inFront = useInFront();
  const run = (action: () => Promise<unknown>, doneMessage: string, onDone?: () => void) => {
    setFailure(null);
    void send(
      action,
      () => {
        if (inFront()) Alert.alert('Done', doneMessage);
        onDone?.();
        reloadBoth();
      },
      failure => {
        setFailure(failure);
        // The action may be done although its response was lost.
        reloadBoth();
      },
    );
  };
  const withdraw = () =>
    Alert.alert(
      'Withdraw consent?',
      'Your organisation may then not keep you on its register, check your identity or message you.',
      [
        {text: 'Cancel', style: 'cancel'},
        {
          text: 'Withdraw',
          style: 'destructive',
          onPress: () =>
            run(
              async () => {
                await ensureDone(apiClient.withdrawConsent, isWithdrawn);
                // Delete the cached consent here: `onDone` isn't called if the member has left the page.
                await forgetAnswer('consent');
              },
              'Your consent is withdrawn.',
              () => consent.update(() => ({record: null})),
            ),
        },
      ],
    );
  const downloadCopy = async () => {
    const owner = currentOwner();
    const message = JSON.stringify(await apiClient.exportMyData(), null, 2);
    if (!isCurrentOwner(owner)) return;
    await shareOrSave({title: 'My data', message, fileName: 'quillmere-my-data.json'});
  };
  const submit = async (type: string) => {
    const draft = openDraft();
    // If the response is lost, a list longer than before proves that the request has arrived. `Infinity` means that the
    // length before isn't known for sure: then nothing counts as proof.
    const countBefore = requests.error || requests.loading ? Infinity : (requests.data?.length ?? Infinity);
    await ensureDone(
      () => apiClient.submitDataRequest(type, details.trim(), idempotencyKey),
      async () => (await readDataRequests()).length > countBefore,
    );
    // Clears the form even if the member has left the page, but keeps what she has written during the request.
    if (draft.current().details === details) draft.clear();
  };
  const confirmRequest = (type: string, title: string) =>
    Alert.alert(title, 'Send this request to your organisation?', [
      {text: 'Cancel', style: 'cancel'},
      {
        text: 'Send',
        onPress: () => run(() => submit(type), 'Sent. The answer comes here.'),
      },
    ]);

  return (
    <Screen header={<TopBar variant="stack" title="My data" onBack={navigation.goBack} />}>
      {(consent.data || !isNotOffered(consent.error)) && (
        <AgreedTo
          consent={consent.data?.record}
          couldNotRead={consent.error != null && !consent.data}
          busy={busy}
          onRetry={consent.reload}
          onWithdraw={withdraw}
        />
      )}
      <LastUpdatedNote cachedAt={consent.cachedAt} />
      <SectionHeader variant="title" title="A copy" />
      <GroupCard>
        <GroupRow
          icon="download"
          tone="green"
          title="Download my data"
          subtitle="Your account and consents"
          disabled={busy}
          onPress={() => run(downloadCopy, 'Your copy is ready.')}
        />
      </GroupCard>
      <SectionHeader variant="title" title="Ask your organisation" />
      <TextField
        label="Details (optional)"
        value={details}
        onChangeText={text => openDraft().change({details: text})}
        max={MAX_DETAILS_LENGTH}
        multiline
      />
      <GroupCard>
        {REQUEST_KINDS.map(({key, icon, tone, title, line}) => (
          <GroupRow
            key={key}
            icon={icon}
            tone={tone}
            title={title}
            subtitle={line}
            disabled={busy}
            onPress={() => confirmRequest(key, title)}
          />
        ))}
      </GroupCard>
      {failure != null && <ErrorLine text={messageOf(failure, 'That did not work. Try again.')} />}
      <YourRequests
        requests={requests.data ?? []}
        couldNotRead={requests.error != null && !isNotOffered(requests.error) && !requests.data}
        onRetry={requests.reload}
      />
      <Txt variant="small" color={color.slate}>
        Not happy with an answer? Complain to the {REGULATOR.name} ({REGULATOR.webAddress}).
      </Txt>
    </Screen>
  );
}

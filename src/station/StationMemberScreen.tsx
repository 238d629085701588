import {StackActions, useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {Pressable, StyleSheet, View} from 'react-native';
import {isUnanswered} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {useInFront} from '../core/navigation/useInFront';
import {useParams} from '../core/navigation/useParams';
import {asRecord, asText} from '../core/readers';
import {useRequest} from '../core/requests/useRequest';
import {useT} from '../i18n';
import {
  ActionButton,
  Button,
  Callout,
  Card,
  codeIn,
  color,
  Icon,
  IconBadge,
  radius,
  space,
  TextField,
  Txt,
  useAnnounced,
} from '../ui';
import {startCheck} from './identityCheck';
import {StationError, StationPage} from './StationPage';
import {confirmationFrom} from './stationRules';
import './texts';

const MAX_REASON_LENGTH = 300;

/** The server's answer to "Send the code". With `inPersonOnly`, no SMS was sent; `reason` says why. */
interface CodeResult {
  phoneHint: string;
  inPersonOnly: boolean;
  reason: string;
}

const readCodeResult = (answer: unknown): CodeResult => {
  const {phoneHint, inPersonOnly, reason} = asRecord(answer);
  return {phoneHint: asText(phoneHint), inPersonOnly: inPersonOnly === true, reason: asText(reason)};
};

/** The officer makes sure that the person at the table is the member she has found. */
export function StationMemberScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const inFront = useInFront();
  const {member, purpose} = useParams('StationMember');
  const isVote = purpose === 'vote';
  const [mode, setMode] = useState<'code' | 'inPerson'>(member.hasPhone ? 'code' : 'inPerson');
  const [codeResult, setCodeResult] = useState<CodeResult | null>(null);
  /** True if the response was lost: the SMS may have been sent all the same. */
  const [mayBeSent, setMayBeSent] = useState(false);
  const [code, setCode] = useState('');
  const [triedCode, setTriedCode] = useState('');
  const [reason, setReason] = useState('');
  const codeRequest = useRequest();
  const startRequest = useRequest();
  // Sending an SMS can take long. An officer who then confirms in person needn't wait for it.
  const isBusy = startRequest.busy || (mode === 'code' && codeRequest.busy);
  const confirmationOrProblem = confirmationFrom({mode, code, reason});
  const confirmation = typeof confirmationOrProblem === 'string' ? null : confirmationOrProblem;
  // The request for a code may fail after the officer has chosen "In person".
  const failure = startRequest.failure ?? (mode === 'code' ? codeRequest.failure : null);
  const codeMessage =
    codeResult &&
    (codeResult.inPersonOnly
      ? `${t(codeResult.reason === 'no-phone' ? 'station.confirm.noPhone' : 'station.confirm.noTexts')} ${t('station.confirm.inPerson')}`
      : t('station.confirm.sentTo', {phone: codeResult.phoneHint || t('station.confirm.theirPhone')}));
  useAnnounced(codeMessage);

  const clearFailures = () => {
    codeRequest.clearFailure();
    startRequest.clearFailure();
  };
  const choose = (chosen: typeof mode) => {
    setMode(chosen);
    clearFailures();
  };
  const sendCode = () => {
    clearFailures();
    void codeRequest.send(
      async () => readCodeResult(await apiClient.stationSendCode(member.id)),
      result => {
        setCodeResult(result);
        if (result.inPersonOnly) setMode('inPerson');
      },
      error => isUnanswered(error) && setMayBeSent(true),
    );
  };
  const proceed = () => {
    if (!confirmation || isBusy) return;
    setTriedCode(code);
    if (isVote) return navigation.navigate('StationVoteElection', {member, confirmation});
    clearFailures();
    void startRequest.send(
      () => startCheck(member, confirmation, inFront),
      sessionId => sessionId && navigation.dispatch(StackActions.replace('StationCheck')),
    );
  };

  return (
    <StationPage
      title={t(isVote ? 'station.vote.confirmTitle' : 'station.confirm.title')}
      onBack={navigation.goBack}
      footer={
        <ActionButton
          variant="green"
          title={t(isVote ? 'station.vote.next' : 'station.confirm.start')}
          loading={startRequest.busy}
          disabled={!confirmation || isBusy}
          onPress={proceed}
        />
      }
    >
      <Card style={styles.member}>
        <IconBadge icon="user" tone="blue" />
        <View style={styles.words}>
          <Txt variant="h1" accessibilityRole="header">
            {member.fullName}
          </Txt>
          {member.memberNumber !== '' && <Txt variant="code">{member.memberNumber}</Txt>}
        </View>
      </Card>
      <Txt variant="strong">{t('station.confirm.isThis')}</Txt>
      <View
        accessibilityRole="radiogroup"
        accessibilityLabel={t('station.confirm.isThis')}
        style={styles.choices}
      >
        <Choice
          icon="phone"
          label={t('station.confirm.codeChoice')}
          selected={mode === 'code'}
          onPress={() => choose('code')}
        />
        <Choice
          icon="officer"
          label={t('station.confirm.personChoice')}
          selected={mode === 'inPerson'}
          onPress={() => choose('inPerson')}
        />
      </View>
      {mode === 'code' ? (
        !member.hasPhone ? (
          <Callout tone="signal">{t('station.confirm.noPhoneLine')}</Callout>
        ) : (codeResult ? !codeResult.inPersonOnly : mayBeSent) ? (
          <>
            {codeResult && <Txt>{codeMessage}</Txt>}
            <TextField
              label={t('station.confirm.codeA11y')}
              placeholder={t('station.confirm.sixDigits')}
              mono
              value={code}
              onChange={clearFailures}
              onChangeText={typed => setCode(codeIn(typed, code))}
              keyboardType="number-pad"
              autoComplete="off"
              // A new code replaces a refused one.
              selectTextOnFocus={code === triedCode}
              // Takes the focus, because the field replaces the button that was pressed.
              autoFocus
              onSubmitEditing={proceed}
            />
            <Button
              variant="secondary"
              size="m"
              title={t('station.confirm.sendAgain')}
              disabled={isBusy}
              onPress={sendCode}
            />
          </>
        ) : (
          <Button
            title={t('station.confirm.sendCode')}
            loading={codeRequest.busy}
            disabled={isBusy}
            onPress={sendCode}
          />
        )
      ) : (
        <>
          {codeResult?.inPersonOnly && <Callout tone="signal">{codeMessage}</Callout>}
          <TextField
            label={t('station.confirm.why')}
            accessibilityLabel={t('station.confirm.whyA11y')}
            placeholder={t('station.confirm.whyPh')}
            value={reason}
            onChange={clearFailures}
            onChangeText={setReason}
            max={MAX_REASON_LENGTH}
            multiline
          />
          <Txt variant="small" color={color.slate}>
            {reason !== '' && typeof confirmationOrProblem === 'string'
              ? confirmationOrProblem
              : t('station.confirm.reviewersSee')}
          </Txt>
        </>
      )}
      <StationError failure={failure} />
    </StationPage>
  );
}

interface ChoiceProps {
  icon: 'phone' | 'officer';
  label: string;
  selected: boolean;
  onPress: () => void;
}

const Choice = ({icon, label, selected, onPress}: ChoiceProps) => (
  <Pressable
    accessibilityRole="radio"
    accessibilityState={{checked: selected}}
    accessibilityLabel={label}
    onPress={onPress}
    style={[styles.choice, selected && styles.chosen]}
  >
    <Icon name={icon} size={28} color={color.ink} />
    <Txt variant="strong" align="center">
      {label}
    </Txt>
  </Pressable>
);

const styles = StyleSheet.create({
  member: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  words: {flex: 1, minWidth: 0},
  choices: {flexDirection: 'row', gap: space.m},
  choice: {
    flex: 1,
    minHeight: 96,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    padding: space.m,
    borderRadius: radius.card,
    borderWidth: 2,
    borderColor: color.cardLine,
    backgroundColor: color.white,
  },
  chosen: {borderColor: color.ink, backgroundColor: color.brand},
});

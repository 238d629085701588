import {StackActions, useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {Pressable, StyleSheet, View} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {StackPage} from '../../core/navigation/StackPage';
import {useWhenFocused} from '../../core/navigation/useWhenFocused';
import {useRequest} from '../../core/requests/useRequest';
import {
  ActionButton,
  Callout,
  color,
  ErrorNote,
  FailedState,
  Icon,
  PageTitle,
  radius,
  SkeletonCard,
  space,
  TickRow,
  Txt,
} from '../../ui';
import {AVAILABILITY_WORDS, SKILL_WORDS} from './shiftWords';
import {useVolunteering} from './useVolunteering';
import {volunteerApi} from './volunteerApi';

/** Asks a member what she can do for her party, and when. */
export function VolunteerSignUpScreen() {
  const navigation = useNavigation();
  const openShifts = useWhenFocused(() => navigation.dispatch(StackActions.popTo('MyShifts')));
  const {data: me, error, reload} = useVolunteering();
  const [skills, setSkills] = useState<string[]>([]);
  const [availability, setAvailability] = useState<string[]>([]);
  const [hasConsented, setHasConsented] = useState(false);
  const {busy, failure, send} = useRequest();

  if (!me) {
    return (
      <StackPage title="Volunteer">
        {error ? <FailedState title="This did not load" onRetry={reload} /> : <SkeletonCard />}
      </StackPage>
    );
  }
  const signUp = () =>
    send(
      () => volunteerApi.signUp({skills, availability, consent: true}),
      () => openShifts(),
    );
  return (
    <StackPage
      title="Volunteer"
      footer={
        <ActionButton
          title="Sign up"
          variant="green"
          icon="forward"
          disabled={!hasConsented}
          loading={busy}
          onPress={signUp}
        />
      }
    >
      <PageTitle title="What can you do?" />
      <Choices codes={me.skills} words={SKILL_WORDS} ticked={skills} onChange={setSkills} />
      <PageTitle title="When?" />
      <Choices
        codes={me.availabilityOptions}
        words={AVAILABILITY_WORDS}
        ticked={availability}
        onChange={setAvailability}
      />
      <TickRow label={me.consentText} ticked={hasConsented} onChange={setHasConsented} />
      {me.notice !== '' && <Callout>{me.notice}</Callout>}
      {failure != null && <ErrorNote>{messageOf(failure, 'That did not work.')}</ErrorNote>}
    </StackPage>
  );
}

interface ChoicesProps {
  codes: string[];
  words: Record<string, string>;
  /** In the order in which they were ticked. */
  ticked: string[];
  onChange: (ticked: string[]) => void;
}

const Choices = ({codes, words, ticked, onChange}: ChoicesProps) => (
  <View style={styles.choices}>
    {codes.map(code => {
      const isTicked = ticked.includes(code);
      const others = ticked.filter(other => other !== code);
      return (
        <Choice
          key={code}
          label={words[code] ?? code}
          isTicked={isTicked}
          onPress={() => onChange(isTicked ? others : [...ticked, code])}
        />
      );
    })}
  </View>
);

const Choice = ({label, isTicked, onPress}: {label: string; isTicked: boolean; onPress: () => void}) => (
  <Pressable
    accessibilityRole="checkbox"
    accessibilityLabel={label}
    accessibilityState={{checked: isTicked}}
    onPress={onPress}
    style={[styles.choice, isTicked && styles.chosen]}
  >
    {isTicked && <Icon name="check" size={20} strokeWidth={3} color={color.ink} />}
    <Txt variant="strong">{label}</Txt>
  </Pressable>
);

const styles = StyleSheet.create({
  choices: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    minHeight: 56,
    paddingHorizontal: space.l,
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: color.cardLine,
    backgroundColor: color.white,
  },
  chosen: {borderColor: color.brand, backgroundColor: color.brand},
});

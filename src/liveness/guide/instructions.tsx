import {StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {ActionButton, color, font, Icon, LiveChip, radius, space, Txt, useAnnounced} from '../../ui';
import type {Challenge} from '../engine/challenges';
import {type LiveStore, useLive} from '../liveStore';
import {MOVES, spokenName, statusText} from '../onPhone/moveTexts';
import type {LiveFrame} from '../onPhone/PhoneCheck';
import {normalise} from '../words/matching';
import {moveChipStates} from './ring';
import '../../identity/texts/selfie';
import '../texts/check';
import '../texts/moves';

interface MoveChipsProps {
  challenges: readonly Challenge[];
  passed: readonly boolean[];
  activeIndex: number | null;
}

/** A chip for each move, in their order. */
export function MoveChips(sequence: MoveChipsProps) {
  const {t} = useT();
  const chips = moveChipStates(sequence.challenges, sequence.passed, sequence.activeIndex);
  if (!chips.length) return null;
  const states = {
    done: 'liveness.pips.done',
    active: 'liveness.pips.now',
    todo: 'liveness.pips.todo',
    skipped: 'liveness.pips.left',
  } as const;
  const list = chips.map(({challenge, state}, i) =>
    t('liveness.pips.item', {n: i + 1, move: spokenName(challenge), state: t(states[state])}),
  );
  return (
    <View
      accessible
      accessibilityLabel={t('liveness.pips.label', {list: list.join('; ')})}
      style={styles.row}
    >
      {chips.map(({challenge, state}, index) => (
        <LiveChip
          // The index is a safe key: the order never changes. The move isn't, because it may come twice.
          key={index}
          label={t(MOVES[challenge].chip)}
          passed={state === 'done'}
          tone={state === 'active' ? 'white' : 'dark'}
          style={(state === 'todo' || state === 'skipped') && styles.todo}
        />
      ))}
      <LiveChip label={t('liveness.pips.thenWords')} style={styles.todo} />
    </View>
  );
}

interface LiveProps {
  store: LiveStore<LiveFrame>;
}

export function FaceStatus({store}: LiveProps) {
  const {t} = useT();
  const face = useLive(store).view?.faceCount;
  const label = {
    one: 'liveness.face.found',
    many: 'liveness.face.many',
    none: 'liveness.face.looking',
  } as const;
  return (
    <LiveChip
      tone="hint"
      passed={face === 'one'}
      label={t(label[face ?? 'none'])}
      dot={face === 'one' ? undefined : color.signal}
    />
  );
}

/** Shows what to do now, or what is wrong. */
export function StatusLine({store}: LiveProps) {
  useT(); // re-renders when the language changes
  const {view} = useLive(store);
  const needsCorrection = ['otherWay', 'backToMiddle', 'levelHead'].includes(view?.status ?? '');
  const isWarning = view?.faceCount !== 'one' || needsCorrection;
  return (
    <View accessibilityLiveRegion="polite" style={styles.row}>
      <LiveChip
        size="m"
        tone={isWarning ? 'hint' : 'mint'}
        dot={isWarning ? color.signal : undefined}
        label={statusText(view)}
      />
    </View>
  );
}

export function BigInstruction({title, body}: {title: string; body?: string}) {
  return (
    <View style={styles.instruction}>
      <Txt
        accessibilityRole="header"
        accessibilityLiveRegion="polite"
        variant="heroTitle"
        color={color.white}
        align="center"
        numberOfLines={2}
        adjustsFontSizeToFit
        minimumFontScale={0.8}
      >
        {title}
      </Txt>
      {body ? (
        <Txt variant="bodyS" color={color.onInk74} align="center">
          {body}
        </Txt>
      ) : null}
    </View>
  );
}

/** The words to say; each gets a tick once it's heard. */
export function WordChips({words, heard}: {words: readonly string[]; heard: readonly string[]}) {
  const {t} = useT();
  const known = heard.map(normalise);
  return (
    <View style={styles.row}>
      {words.map(word => {
        const isHeard = known.includes(normalise(word));
        return (
          <View
            key={word}
            accessible
            accessibilityLabel={isHeard ? t('liveness.words.heardA11y', {word}) : word}
            style={[styles.word, isHeard && styles.heard]}
          >
            {isHeard && <Icon name="check" size={14} strokeWidth={3} color={color.ink} />}
            <Text style={[styles.wordText, isHeard && {color: color.ink}]}>{word.toUpperCase()}</Text>
          </View>
        );
      })}
    </View>
  );
}

interface FallbackOptionProps {
  hint: string;
  title: string;
  onPress: () => void;
}

/** Offers another way to a member who can't do what the check asks of her. */
export function FallbackOption({hint, title, onPress}: FallbackOptionProps) {
  useAnnounced(hint);
  return (
    <>
      <Txt variant="bodyS" color={color.onInk74} align="center">
        {hint}
      </Txt>
      <ActionButton variant="lineOnInk" title={title} onPress={onPress} />
    </>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 6},
  todo: {backgroundColor: color.onInkFill},
  instruction: {gap: space.xs},
  word: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderWidth: 2,
    borderColor: color.onInkOutline,
    borderRadius: radius.pill,
  },
  heard: {backgroundColor: color.brand, borderColor: color.brand},
  wordText: {fontFamily: font.monoSemibold, fontSize: 16, lineHeight: 22, color: color.white},
});

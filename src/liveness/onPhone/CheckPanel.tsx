import {useEffect, useState, useSyncExternalStore} from 'react';
import {ActivityIndicator, StyleSheet, View} from 'react-native';
import {InkNote} from '../../core/camera/InkNote';
import {ManualFallbackTimer} from '../../core/camera/ManualFallbackTimer';
import '../../core/camera/texts';
import {useFaceDetectorLoading} from '../../core/camera/useFaceDetectorLoading';
import {useT} from '../../i18n';
import {faceEngine} from '../../platform/vision/faceEngine';
import {
  ActionButton,
  color,
  Icon,
  radius,
  readableWidth,
  space,
  Txt,
  useAnnounced,
  useShortWindow,
} from '../../ui';
import {BigInstruction, FallbackOption, MoveChips, StatusLine, WordChips} from '../guide/instructions';
import {useLive} from '../liveStore';
import '../texts/check';
import '../texts/moves';
import type {WordsState} from '../words/SpokenWords';
import {MOVES, restartText} from './moveTexts';
import {countSkipped, type PhoneCheck, type PhoneCheckState} from './PhoneCheck';

/** After this many checks that ran out of time, the server's check is offered. It asks for no single moves. */
const EXPIRIES_BEFORE_SERVER = 2;

interface CheckPanelProps {
  check: PhoneCheck;
  onServerCheck: () => void;
}

/** Shows the instructions and buttons under the guide. */
export function CheckPanel({check, onServerCheck}: CheckPanelProps) {
  const {t} = useT();
  const state = useLive(check.state);
  switch (state.phase) {
    case 'intro':
      return (
        <View style={styles.panel}>
          <BigInstruction title={t('liveness.intro.title')} body={t('liveness.intro.body')} />
          <Loading>{<StatusLine store={check.live} />}</Loading>
          <ActionButton
            variant="green"
            leadingIcon="face-scan"
            title={t('liveness.intro.start')}
            onPress={() => void check.start()}
          />
        </View>
      );
    case 'preparing':
      return (
        <View style={styles.panel}>
          <Busy text={t('liveness.preparing')} />
          <Loading />
          <StuckLoadingFallback onServerCheck={onServerCheck} />
        </View>
      );
    case 'active':
      return <Moves check={check} state={state} onServerCheck={onServerCheck} />;
    case 'voice':
      return state.words && <Words words={state.words} onDone={() => check.finishWords()} />;
    case 'finishing':
      return (
        <View style={styles.panel}>
          {state.words && <WordChips words={state.words.words} heard={state.words.heard} />}
          <Busy text={t('liveness.saving')} />
        </View>
      );
    case 'done':
      return (
        <View style={styles.panel}>
          <View style={styles.disc}>
            <Icon name="check" size={34} strokeWidth={3} color={color.ink} />
          </View>
          <BigInstruction
            title={t('liveness.done.title')}
            body={[t('liveness.done.body'), state.doneNote && t(state.doneNote)].filter(Boolean).join(' ')}
          />
        </View>
      );
    case 'error':
      return (
        <View style={styles.panel}>
          {state.error && <InkNote>{t(state.error)}</InkNote>}
          <ActionButton
            variant="green"
            leadingIcon="start-over"
            title={t('liveness.startAgain')}
            onPress={() => check.retry()}
          />
          {state.expiries >= EXPIRIES_BEFORE_SERVER && (
            <FallbackOption
              hint={t('liveness.byServer.hint')}
              title={t('liveness.byServer')}
              onPress={onServerCheck}
            />
          )}
        </View>
      );
  }
}

/** Shows how much of the face engine is still to be loaded, and its children after that. */
function Loading({children}: {children?: React.ReactNode}) {
  const text = useFaceDetectorLoading();
  if (!text) return children;
  return (
    <Txt variant="bodyS" color={color.mint} align="center">
      {text}
    </Txt>
  );
}

/** Offers the server's check if the face engine has stopped loading. */
function StuckLoadingFallback({onServerCheck}: Pick<CheckPanelProps, 'onServerCheck'>) {
  const {t} = useT();
  const {bytesLeft} = useSyncExternalStore(faceEngine.subscribe, faceEngine.get);
  const [isStuck, setIsStuck] = useState(false);
  useEffect(() => {
    if (!bytesLeft) return;
    const fallbackTimer = new ManualFallbackTimer(() => setIsStuck(true));
    fallbackTimer.begin();
    return () => fallbackTimer.stop();
  }, [bytesLeft]);
  if (!isStuck || !bytesLeft) return null;
  return (
    <FallbackOption hint={t('liveness.stuck.hint')} title={t('liveness.byServer')} onPress={onServerCheck} />
  );
}

function Busy({text}: {text: string}) {
  return (
    <View accessibilityLiveRegion="polite" style={styles.busy}>
      <ActivityIndicator aria-hidden color={color.mint} />
      <Txt variant="cameraLine" color={color.white}>
        {text}
      </Txt>
    </View>
  );
}

interface MovesProps extends CheckPanelProps {
  state: PhoneCheckState;
}

function Moves({check, state: {progress, restartReason, isFromServer, fallback}, onServerCheck}: MovesProps) {
  const {t} = useT();
  const {stage, index, challenges, passed} = progress;
  // In a short window, less important texts are left out: the guide needs their space.
  const isShort = useShortWindow();
  const move = stage === 'challenge' && challenges[index] ? MOVES[challenges[index]] : null;
  return (
    <View style={styles.panel}>
      {restartReason && <InkNote>{restartText(restartReason)}</InkNote>}
      <BigInstruction
        title={t(move?.title ?? 'liveness.status.lookStraight')}
        body={isShort ? undefined : t(move?.body ?? 'liveness.baseline.body')}
      />
      <StatusLine store={check.live} />
      {!(fallback && isShort) && (
        <MoveChips challenges={challenges} passed={passed} activeIndex={move && index} />
      )}
      {fallback === 'skip' && (
        <FallbackOption
          // A new button for each skipped move: a double tap on the same one would skip the next move too.
          key={countSkipped(progress)}
          hint={t('liveness.without.hint')}
          title={t('liveness.without')}
          onPress={() => check.skipStep()}
        />
      )}
      {fallback === 'server' && (
        <FallbackOption
          hint={t('liveness.unseen.hint')}
          title={t('liveness.byServer')}
          onPress={onServerCheck}
        />
      )}
      {isFromServer && !isShort && !fallback && (
        <Txt variant="caption" color={color.onInk64} align="center">
          {t('liveness.fromServer')}
        </Txt>
      )}
    </View>
  );
}

function Words({words: {words, heard, mode, canFinish}, onDone}: {words: WordsState; onDone: () => void}) {
  const {t} = useT();
  const isLoading = mode === 'loading';
  // A screen reader must say the words at once: the member has no time to search for them.
  useAnnounced(words.join(', '));
  return (
    <View style={styles.panel}>
      <BigInstruction
        title={t(isLoading ? 'liveness.words.loading' : 'liveness.words.title')}
        body={t(mode === 'manual' ? 'liveness.words.bodyManual' : 'liveness.words.bodyListen')}
      />
      <WordChips words={words} heard={heard} />
      <Txt
        // Don't announce this before the phone has heard a word: it would take up the member's time to speak.
        accessibilityLiveRegion={heard.length ? 'polite' : 'none'}
        variant="bodyS"
        color={color.onInk74}
        align="center"
      >
        {mode === 'listening'
          ? t('liveness.words.listening', {heard: heard.length, total: words.length})
          : t('liveness.words.sayAll')}
      </Txt>
      {canFinish && !isLoading && (
        <ActionButton variant="green" title={t('liveness.words.saidThem')} onPress={onDone} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    ...readableWidth,
    gap: space.m,
    paddingHorizontal: space.gutter,
    paddingTop: space.s,
    paddingBottom: space.l,
  },
  busy: {flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.m},
  disc: {
    width: 64,
    height: 64,
    borderRadius: radius.full,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.brand,
  },
});

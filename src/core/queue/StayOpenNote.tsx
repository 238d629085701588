import {useEffect, useLayoutEffect, useRef, useState} from 'react';
import {View} from 'react-native';
import {useT} from '../../i18n';
import {elementOf} from '../../platform/elementOf';
import {useLeaveGuard} from '../../platform/LeaveGuard';
import {letPressesThrough} from '../../platform/letPressesThrough';
import {Callout} from '../../ui';
import './texts';
import {useHasUnstoredWork} from './useQueue';

/** The note appears this late, because on a good connection the work is sent before the member could read it. */
const SHOWN_AFTER_MS = 1500;

/** For pages that show unsent work: warns the member if closing the app would lose it, because the phone is full. */
export const StayOpenNote = () => <StayOpenWhile hasUnstoredWork={useHasUnstoredWork()} />;

export function StayOpenWhile({hasUnstoredWork}: {hasUnstoredWork: boolean}) {
  const [isShown, setIsShown] = useState(false);
  useLeaveGuard(hasUnstoredWork);
  useEffect(() => {
    if (!hasUnstoredWork) return;
    const timer = setTimeout(() => setIsShown(true), SHOWN_AFTER_MS);
    return () => {
      clearTimeout(timer);
      setIsShown(false);
    };
  }, [hasUnstoredWork]);
  return isShown && <FullNote />;
}

function FullNote() {
  const {t} = useT();
  const note = useRef<View>(null);
  useLayoutEffect(() => {
    // The note moves everything below it when it appears or goes: a tap already on its way would hit the wrong button.
    const page = elementOf(note.current).parentElement!;
    letPressesThrough(page);
    return () => letPressesThrough(page);
  }, []);
  return (
    <View ref={note} accessibilityRole="alert">
      <Callout tone="signal">{t('queue.stayOpen')}</Callout>
    </View>
  );
}

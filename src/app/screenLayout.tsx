import {useIsFocused} from '@react-navigation/native';
import type {ReactElement, ReactNode} from 'react';
import {useT} from '../i18n';
import {InertWhenCovered} from '../platform/focus/InertWhenCovered';
import {InFrontContext} from '../ui';
import {ErrorBoundary} from './ErrorBoundary';
import {FailedPage} from './FailedPage';
import './texts';

/** Wraps every screen: tells it whether it is in front, and keeps its errors from the rest of the app. */
export const screenLayout = ({children}: {children: ReactElement}) => (
  <InFront>
    <ErrorBoundary fallback={retry => <StoppedScreen onRetry={retry} />}>{children}</ErrorBoundary>
  </InFront>
);

function InFront({children}: {children: ReactNode}) {
  const isFocused = useIsFocused();
  return (
    <InFrontContext value={isFocused}>
      <InertWhenCovered covered={!isFocused}>{children}</InertWhenCovered>
    </InFrontContext>
  );
}

function StoppedScreen({onRetry}: {onRetry: () => void}) {
  const {t} = useT();
  return <FailedPage title={t('app.stopped.title')} body={t('app.stopped.body')} onRetry={onRetry} />;
}

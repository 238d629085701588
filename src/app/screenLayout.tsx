import {useIsFocused, useNavigation} from '@react-navigation/native';
import type {ReactElement, ReactNode} from 'react';
import {useT} from '../i18n';
import {FailedState, InFrontContext, Screen, TopBar} from '../ui';
import {ErrorBoundary} from './ErrorBoundary';
import './texts';

/** What every screen lives in: it knows whether it is in front, and takes nothing else down when it fails. */
export const screenLayout = ({children}: {children: ReactElement}) => (
  <InFront>
    <ErrorBoundary instead={tryAgain => <StoppedScreen onRetry={tryAgain} />}>{children}</ErrorBoundary>
  </InFront>
);

const InFront = ({children}: {children: ReactNode}) => (
  <InFrontContext value={useIsFocused()}>{children}</InFrontContext>
);

function StoppedScreen({onRetry}: {onRetry: () => void}) {
  const {t} = useT();
  const navigation = useNavigation();
  return (
    <Screen
      header={
        <TopBar
          variant="stack"
          title={t('app.stopped.title')}
          onBack={navigation.canGoBack() ? navigation.goBack : undefined}
        />
      }
    >
      <FailedState title={null} body={t('app.stopped.body')} onRetry={onRetry} />
    </Screen>
  );
}

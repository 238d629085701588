import {NavigationContext} from '@react-navigation/native';
import {useContext} from 'react';
import {FailedState, Screen, TopBar} from '../ui';

interface FailedPageProps {
  title: string;
  body?: string;
  onRetry: () => void;
}

/** Shown in place of a page that can't be shown, with a retry and a back button. */
export function FailedPage({title, body, onRetry}: FailedPageProps) {
  // Undefined while the navigators themselves are loading.
  const navigation = useContext(NavigationContext);
  return (
    <Screen
      header={
        <TopBar
          variant="stack"
          title={title}
          onBack={navigation?.canGoBack() ? navigation.goBack : undefined}
        />
      }
    >
      <FailedState title={null} body={body} onRetry={onRetry} />
    </Screen>
  );
}

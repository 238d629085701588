import {NavigationContext} from '@react-navigation/native';
import {useContext} from 'react';
import {FailedState, Screen, TopBar} from '../ui';

interface FailedPageProps {
  title: string;
  body?: string;
  onRetry: () => void;
}

/** Stands in place of a page that can't be shown, with the way back from it. */
export function FailedPage({title, body, onRetry}: FailedPageProps) {
  // There is none before the stacks of pages have been loaded.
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

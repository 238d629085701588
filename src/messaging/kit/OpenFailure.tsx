import {View} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {isFinalRefusal} from '../../core/api/finalRefusal';
import {useT} from '../../i18n';
import {EmptyState, FailedState} from '../../ui';
import '../texts/chat';

interface OpenFailureProps {
  title: string;
  error: unknown;
  onRetry: () => unknown;
}

/**
 * Shown where one conversation or ticket couldn't be loaded. If the server refuses it for good, such as a conversation
 * that the member has left, there is no retry.
 */
export function OpenFailure({title, error, onRetry}: OpenFailureProps) {
  const {t} = useT();
  const body = messageOf(error, t('chat.requestFailed'));
  if (!isFinalRefusal(error)) return <FailedState title={title} body={body} onRetry={onRetry} />;
  return (
    <View accessibilityRole="alert">
      <EmptyState icon="info" title={title} body={body} />
    </View>
  );
}

import type {ComponentProps} from 'react';
import {View} from 'react-native';
import {useT} from '../../i18n';
import {EmptyState, FailedState} from '../../ui';
import {isNotOffered} from '../api/ApiError';
import '../api/texts';

interface LoadFailureProps extends ComponentProps<typeof FailedState> {
  error: unknown;
}

/**
 * Shown where a feature's page couldn't be loaded. If the organisation doesn't use that feature, the page says so, and
 * offers no retry, which could never help.
 */
export function LoadFailure({error, ...failed}: LoadFailureProps) {
  const {t} = useT();
  if (!isNotOffered(error)) return <FailedState {...failed} />;
  return (
    <View accessibilityRole="alert" accessibilityLiveRegion="polite">
      <EmptyState {...failed} icon="info" title="" body={t('api.notOn')} />
    </View>
  );
}

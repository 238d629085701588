import {ActivityIndicator, StyleSheet, View} from 'react-native';
import '../texts/places';
import {useT} from '../../i18n';
import {ActionButton, color, space, Txt} from '../../ui';

interface PickStateProps {
  status: 'loading' | 'failed' | 'empty';
  onRetry?: () => void;
  /** Called when the member wants to type the value instead. */
  onType?: () => void;
  emptyText?: string;
}

/** Shown in a sheet while its list is loading, failed or empty. */
export function PickState({status, onRetry, onType, emptyText}: PickStateProps) {
  const {t} = useT();
  const texts = {loading: t('auth.pick.loading'), failed: t('auth.pick.failed'), empty: emptyText};
  return (
    <View accessibilityLiveRegion="polite" style={styles.state}>
      {status === 'loading' && <ActivityIndicator aria-hidden size="large" color={color.brandDeep} />}
      <Txt variant="bodyL" align="center">
        {texts[status]}
      </Txt>
      {status === 'failed' && onRetry && (
        <ActionButton variant="green" leadingIcon="retry" title={t('common.retry')} onPress={onRetry} />
      )}
      {status !== 'loading' && onType && (
        <ActionButton
          variant="line"
          leadingIcon="pencil"
          title={t('auth.pick.typeInstead')}
          onPress={onType}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({state: {gap: space.l, paddingVertical: space.xxl}});

import {useT} from '../i18n';
import {Button, EmptyState, Screen} from '../ui';
import './texts';

/** Two windows at once would overwrite each other's session, so the second one asks first. */
export function OpenElsewhere({onTakeOver}: {onTakeOver: () => void}) {
  const {t} = useT();
  return (
    <Screen tone="ink" scroll={false}>
      <EmptyState onInk bare icon="phone" title={t('app.open.title')} body={t('app.open.body')} />
      <Button title={t('app.open.here')} onPress={onTakeOver} />
    </Screen>
  );
}

import {useNavigation} from '@react-navigation/native';
import {useT} from '../i18n';
import {EmptyState, Screen, TopBar} from '../ui';
import './texts';

/** Stands in for a screen that isn't built yet. */
export function PlaceholderScreen() {
  const navigation = useNavigation();
  const {t} = useT();
  const back = navigation.getState()?.index ? navigation.goBack : undefined;
  return (
    <Screen header={<TopBar title="Quillmere" onBack={back} />}>
      <EmptyState icon="clock" title={t('app.notYet.title')} body={t('app.notYet.body')} />
    </Screen>
  );
}

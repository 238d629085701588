import {useNavigation} from '@react-navigation/native';
import {useAuthStore} from '../../core/session/session';
import {canUseStationMode} from '../../elections';
import {useT} from '../../i18n';
import {ListRow, SectionHeader} from '../../ui';
import './texts';

/** Shows officers a link to station mode in the settings. */
export function OfficersSection() {
  const {t} = useT();
  const navigation = useNavigation();
  const user = useAuthStore(session => session.user);
  if (!canUseStationMode(user)) return null;
  return (
    <>
      <SectionHeader variant="title" title={t('profile.officers')} />
      <ListRow
        size="large"
        icon="monitor"
        tone="ink"
        title={t('profile.stationMode')}
        subtitle={t('profile.stationModeSub')}
        testID="profile-station-mode"
        onPress={() => navigation.navigate('Station')}
      />
    </>
  );
}

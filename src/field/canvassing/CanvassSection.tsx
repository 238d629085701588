import {useNavigation} from '@react-navigation/native';
import {ListRow, SectionHeader} from '../../ui';
import {useCanvasser} from './useCanvasser';

/** Leads a canvasser from the settings to her walk lists. */
export function CanvassSection() {
  const navigation = useNavigation();
  const canvasser = useCanvasser();
  if (!canvasser) return null;
  const {listCount} = canvasser;
  return (
    <>
      <SectionHeader variant="title" title="Canvassing" />
      <ListRow
        size="large"
        icon="map-pin"
        tone="green"
        title="Canvass"
        subtitle={listCount ? `${listCount} walk list${listCount === 1 ? '' : 's'}` : 'Door to door'}
        onPress={() => navigation.navigate('CanvassHome')}
      />
    </>
  );
}

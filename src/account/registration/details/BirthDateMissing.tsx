import {StyleSheet} from 'react-native';
import {useT} from '../../../i18n';
import {RetakePhotos} from '../../../identity';
import {ErrorNote, space, Txt} from '../../../ui';
import '../../texts/cardDetails';

/** Asks for new photos: nobody can register without a date of birth, and only the card gives it. */
export function BirthDateMissing({onRescan}: {onRescan: () => void}) {
  const {t} = useT();
  return (
    <ErrorNote style={styles.note}>
      <Txt variant="strongS">{t('auth.reg.noBirthDate')}</Txt>
      <RetakePhotos onInk={false} onStartOver={onRescan} />
    </ErrorNote>
  );
}

const styles = StyleSheet.create({note: {gap: space.m}});

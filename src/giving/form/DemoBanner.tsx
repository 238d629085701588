import {StyleSheet, Text} from 'react-native';
import {useT} from '../../i18n';
import {color, font, radius, Spoken, space, type} from '../../ui';
import '../texts/form';

export function DemoBanner() {
  const {t} = useT();
  return (
    <Spoken label={`${t('give.demoLine')} ${t('give.demoSimulated')}`} style={styles.banner}>
      <Text style={styles.tag}>{t('give.demoTag')}</Text>
      <Text style={[type.bodyS, styles.line]}>
        <Text style={{fontFamily: font.bold}}>{t('give.demoModeBold')}</Text>
        {t('give.demoModeRest')}
      </Text>
    </Spoken>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.m,
    borderRadius: radius.tileL,
    backgroundColor: color.tileAmber,
  },
  tag: {
    ...type.tag,
    paddingVertical: 4,
    paddingHorizontal: space.s,
    borderRadius: radius.chip,
    overflow: 'hidden',
    color: color.white,
    backgroundColor: color.ink,
  },
  line: {flex: 1, color: color.ink},
});

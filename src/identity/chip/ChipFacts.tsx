import {Image, StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {Card, color, DetailRow, radius, space, Txt} from '../../ui';
import {eyebrow12} from '../kit/styles';
import '../texts/cardRead';
import '../texts/chip';
import '../texts/personalDetails';
import type {ChipReadResult} from './QMChipService';

/** Shows what the chip says. These details never leave the phone. */
export function ChipFacts({dg1, dg2, readTimeMs}: ChipReadResult) {
  const {t} = useT();
  return (
    <>
      <Card tone="inkSoft" style={styles.card}>
        <Text style={styles.title}>{t('kyc.nfc.readFrom')}</Text>
        <View style={styles.facts}>
          <View style={styles.rows}>
            <DetailRow onInk label={t('kyc.nfc.name')} value={dg1?.fullName} />
            <DetailRow onInk label={t('kyc.nfc.docNo')} value={dg1?.documentNumber} mono />
            <DetailRow onInk label={t('kyc.field.nationality')} value={dg1?.nationality} />
            <DetailRow onInk label={t('kyc.field.dob')} value={dg1?.dateOfBirth} mono />
            <DetailRow
              onInk
              label={t('kyc.nfc.readTime')}
              value={`${(readTimeMs / 1000).toFixed(1)} s`}
              mono
            />
          </View>
          {/* Most browsers can't show JPEG 2000. */}
          {dg2?.imageFormat === 'JPEG' && (
            <Image
              source={{uri: `data:image/jpeg;base64,${dg2.faceImageBase64}`}}
              accessibilityLabel={t('kyc.nfc.photoA11y')}
              style={styles.photo}
            />
          )}
        </View>
      </Card>
      <Txt variant="small" color={color.onInk74} align="center">
        {t('kyc.nfc.staysNote')}
      </Txt>
    </>
  );
}

const styles = StyleSheet.create({
  card: {alignSelf: 'stretch', gap: space.s},
  title: {...eyebrow12, color: color.mint},
  facts: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  rows: {flex: 1, minWidth: 0},
  photo: {width: 84, height: 104, borderRadius: radius.m, borderWidth: 2, borderColor: color.mint},
});

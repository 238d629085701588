import {useNavigation} from '@react-navigation/native';
import {StyleSheet, View} from 'react-native';
import type {UserProfile} from '../../core/session/UserProfile';
import {useT} from '../../i18n';
import {fmtDate} from '../../i18n/dates';
import {Card, color, IconBadge, Pill, space, Txt} from '../../ui';
import {toMrzDate} from '../identitySteps';
import {useKYCStore} from '../kycStore';
import '../texts/home';

/** Returns the details printed on the member's card, which open its chip. */
function chipAccessOf(user: UserProfile | null) {
  const [documentNumber = '', otherNumber] = [user?.serialNumber, user?.nationalId]
    .filter(Boolean)
    .map(String);
  return {
    documentNumber,
    otherNumber,
    dateOfBirth: toMrzDate(user?.dateOfBirth),
    expiryDate: toMrzDate(user?.dateOfExpiry),
  };
}

/** Offers to read the chip of the member's card. This is optional, and nothing read is sent. */
export function ChipCard({user}: {user: UserProfile | null}) {
  const {t} = useT();
  const navigation = useNavigation();
  const summary = useKYCStore(check => check.chipSummary);
  const mrzData = chipAccessOf(user);
  const isComplete = Boolean(mrzData.documentNumber && mrzData.dateOfBirth && mrzData.expiryDate);
  const line = summary
    ? t('kyc.home.chip.readOn', {when: fmtDate(summary.readAt) ?? t('kyc.home.chip.onThisPhone')})
    : t(isComplete ? 'kyc.home.chip.stays' : 'kyc.home.chip.needs');
  const state = t(summary ? 'kyc.home.chip.readHere' : 'kyc.home.chip.optional');
  return (
    <Card
      accessible
      accessibilityLabel={t('kyc.home.chip.a11y', {state, line})}
      onPress={isComplete ? () => navigation.navigate('NFCChip', {mrzData}) : undefined}
      style={styles.card}
    >
      <IconBadge icon="nfc" tone="blue" size={48} iconColor={color.pos} />
      <View style={styles.words}>
        <Txt variant="strong">{t('kyc.home.chip.title')}</Txt>
        <Txt variant="small" color={color.slate}>
          {line}
        </Txt>
      </View>
      {summary ? (
        <Pill label={t('kyc.home.chip.read')} tone="ok" icon="check" style={styles.pill} />
      ) : (
        <Pill label={t('common.optional')} tone="grey" style={styles.pill} />
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  words: {flex: 1, minWidth: 0, gap: 1},
  pill: {alignSelf: 'center'},
});

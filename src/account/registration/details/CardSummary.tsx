import {StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import {Card, CardHeader, Chip, color, space, Txt} from '../../../ui';
import '../../texts/cardDetails';
import {CheckStatusLine} from '../cardRead/CheckStatusLine';
import type {IdCard} from '../cardRead/useIdCard';

/** Shows the name and number on the card, and whether the phone or the server has read them. */
export function CardSummary({card}: {card: IdCard}) {
  const {t} = useT();
  const {fields, readSource, check} = card;
  const isPhoneRead = readSource === 'device';
  return (
    <Card style={styles.card}>
      <CardHeader title={t('auth.reg.readFromCard')} />
      <Txt variant="displayM">{fields.fullName || '—'}</Txt>
      <Txt variant="code" color={color.ink2}>
        {`ID ${fields.idNumber || '—'}${fields.nationality && ` · ${fields.nationality}`}`}
      </Txt>
      <View style={styles.chips}>
        <Chip
          tone="ok"
          icon="check"
          label={t(isPhoneRead ? 'auth.reg.readOnPhone' : 'auth.reg.readByQuillmere')}
        />
        {fields.mrzValid ? (
          <Chip
            tone="ok"
            icon="check"
            label={t(isPhoneRead ? 'auth.reg.digitsVerified' : 'auth.reg.digitsPass')}
          />
        ) : (
          <Chip tone="grey" label={t('auth.reg.digitsNotConfirmed')} />
        )}
      </View>
      <CheckStatusLine check={check} readSource={readSource} onInk={false} />
      <Txt variant="small" color={color.ink3}>
        {t('auth.reg.notALookup')}
      </Txt>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: {gap: space.s},
  chips: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
});

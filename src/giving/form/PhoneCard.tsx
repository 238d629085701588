import {StyleSheet, Text, View} from 'react-native';
import {EXAMPLE_PHONE} from '../../core/phoneNumber';
import {useT} from '../../i18n';
import {Card, color, IconBadge, OWN_LINE_WHEN_ENLARGED, space, TextField, TextLink, type} from '../../ui';
import {maskPhone} from '../payingPhone';
import '../texts/form';
import type {GiftForm} from './useGiftForm';

/** The phone on which the payment prompt comes: the member's own, unless she changes it. */
export function PhoneCard({form, onChange}: {form: GiftForm; onChange: () => void}) {
  const {t} = useT();
  const {phone, isPhoneFieldOpen, phoneText, phoneProblem, showsProblems} = form;
  if (isPhoneFieldOpen || (showsProblems && !phone)) {
    return (
      <Card>
        <TextField
          label={t('give.mpesaNumber')}
          value={phoneText}
          onChangeText={typed => {
            form.setPhoneText(typed);
            onChange();
          }}
          keyboardType="phone-pad"
          autoComplete="tel"
          placeholder={EXAMPLE_PHONE}
          hint={t('give.promptGoesHere')}
          error={showsProblems ? phoneProblem : null}
        />
      </Card>
    );
  }
  return (
    <Card style={styles.row}>
      <IconBadge icon="phone" tone="green" size={48} />
      <View {...OWN_LINE_WHEN_ENLARGED} style={styles.texts}>
        <Text numberOfLines={1} adjustsFontSizeToFit style={[type.strong, {color: color.ink}]}>
          {`M-Pesa ${maskPhone(phone)}`}
        </Text>
        <Text style={[type.bodyS, {color: color.slate}]}>{t('give.promptGoesHereShort')}</Text>
      </View>
      <TextLink
        label={t('give.change')}
        accessibilityLabel={t('give.changeA11y')}
        onPress={form.openPhoneField}
        textStyle={[type.link, {color: color.brandDeep}]}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  texts: {flex: 1, minWidth: 0},
});

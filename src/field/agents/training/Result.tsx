import {useNavigation} from '@react-navigation/native';
import {StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import {ActionButton, color, Icon, Txt} from '../../../ui';
import '../texts/home';
import type {QuizResult} from './TrainingCourse';

/** Shows the result of the quiz, as marked by the server. */
export function Result({
  score,
  passed,
  passMark,
  onAgain,
}: QuizResult & {passMark: number; onAgain: () => void}) {
  const {t} = useT();
  const navigation = useNavigation();
  return (
    <>
      <View aria-hidden style={[styles.disc, {backgroundColor: passed ? color.brand : color.warmSoft}]}>
        <Icon name={passed ? 'check' : 'retry'} size={44} color={color.ink} />
      </View>
      <Txt variant="h1L" align="center" accessibilityRole="header">{`${score}%`}</Txt>
      <Txt variant="bodyL" align="center" accessibilityLiveRegion="polite">
        {passed ? t('agent.training.passed') : t('agent.training.notYetPass', {n: passMark})}
      </Txt>
      {passed ? (
        <ActionButton title={t('common.done')} onPress={navigation.goBack} />
      ) : (
        <ActionButton leadingIcon="retry" title={t('common.retry')} onPress={onAgain} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  disc: {
    alignSelf: 'center',
    width: 96,
    height: 96,
    borderRadius: 48,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

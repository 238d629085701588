import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {useInFront} from '../../../core/navigation/useInFront';
import {alertFailure} from '../../../core/requests/alertFailure';
import {useRequest} from '../../../core/requests/useRequest';
import {type TextKey, useT} from '../../../i18n';
import {ActionHero, IconBadge, type IconName, space, type TILE_TONES, Txt} from '../../../ui';
import '../../sending/texts';
import {changeRecord} from '../agentStore';
import {monitoringApi} from '../monitoringApi';
import '../texts/home';
import {agentStatusWords} from './agentStatus';

const TIPS: [IconName, keyof typeof TILE_TONES, TextKey][] = [
  ['doc-check', 'violet', 'agent.apply.tipTraining'],
  ['map-pin', 'blue', 'agent.apply.tipStation'],
  ['camera', 'green', 'agent.apply.tipForms'],
  ['shield-check', 'amber', 'agent.apply.tipTotals'],
];

/** Invites a member to be an agent. */
export function ApplyCard() {
  const {t} = useT();
  const {busy, send} = useRequest();
  const [isSent, setIsSent] = useState(false);
  const inFront = useInFront();
  const apply = () => changeRecord(monitoringApi.apply, me => Boolean(me?.agent));
  const showFailure = (error: unknown) => {
    if (inFront()) alertFailure(t('agent.job.notSent'), error, t('agent.home.applyFailed'));
  };
  // If the agent's record couldn't be reloaded, it doesn't show the application yet.
  if (isSent) {
    const {title, line} = agentStatusWords('APPLIED');
    return <ActionHero chip={t('agent.home.chip')} chipDot={false} title={t(title)} line={t(line)} />;
  }
  return (
    <>
      <ActionHero
        chip={t('agent.home.chip')}
        chipDot={false}
        title={t('agent.apply.title')}
        line={t('agent.apply.line')}
        action={{
          label: t('agent.apply.button'),
          loading: busy,
          onPress: () => void send(apply, () => setIsSent(true), showFailure),
        }}
      />
      {TIPS.map(([icon, tone, text]) => (
        <View key={text} style={styles.tip}>
          <IconBadge icon={icon} tone={tone} size={48} />
          <Txt variant="bodyL" style={styles.text}>
            {t(text)}
          </Txt>
        </View>
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  tip: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  text: {flex: 1},
});

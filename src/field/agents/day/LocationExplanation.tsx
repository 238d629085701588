import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import {ActionButton, IconBadge, type IconName, PageTitle, space, Txt} from '../../../ui';
import {requestLocationPermission} from '../../location';
import {AgentScreen} from '../AgentScreen';
import '../texts/day';
import {saveExplanationRead} from './locationExplanationReaders';

const LOCATION_POINTS: [IconName, 'agent.loc.p1' | 'agent.loc.p2' | 'agent.loc.p3' | 'agent.loc.p4'][] = [
  ['map-pin', 'agent.loc.p1'],
  ['clock', 'agent.loc.p2'],
  ['shield-check', 'agent.loc.p3'],
  ['check', 'agent.loc.p4'],
];

/** Explains why check-ins include the location, before the phone asks for permission. */
export function LocationExplanation({onRead}: {onRead: () => void}) {
  const {t} = useT();
  const [busy, setBusy] = useState(false);
  const goOn = async () => {
    setBusy(true);
    await requestLocationPermission();
    await saveExplanationRead();
    onRead();
  };
  return (
    <AgentScreen
      title={t('agent.loc.title')}
      footer={<ActionButton title={t('common.continue')} icon="forward" loading={busy} onPress={goOn} />}
    >
      <IconBadge icon="map-pin" tone="blue" size={96} />
      <PageTitle title={t('agent.loc.pageTitle')} />
      {LOCATION_POINTS.map(([icon, key]) => (
        <View key={key} style={styles.point}>
          <IconBadge icon={icon} tone="blue" size={44} />
          <Txt variant="bodyL" style={styles.text}>
            {t(key)}
          </Txt>
        </View>
      ))}
      <Txt>{t('agent.loc.androidAsks')}</Txt>
    </AgentScreen>
  );
}

const styles = StyleSheet.create({
  point: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  text: {flex: 1},
});

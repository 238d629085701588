import {StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {color, IconBadge, SectionHeader, space, Txt, type} from '../../ui';
import {GroupCard, Toggle} from '../kit/SettingsCards';
import '../texts/settings';

const KINDS = [
  {key: 'ballots', icon: 'ballot-box', tone: 'green'},
  {key: 'messages', icon: 'message', tone: 'coral'},
  {key: 'receipt', icon: 'receipt', tone: 'blue'},
  {key: 'sms', icon: 'phone', tone: 'amber'},
] as const;

/** What members will be able to choose. Nothing can store it yet, and the page says so. */
export function Notifications() {
  const {t} = useT();
  const notSaved = t('common.notSavedYet');
  return (
    <>
      <SectionHeader
        variant="title"
        title={t('profile.notifications')}
        right={
          <Txt variant="chipText" color={color.amberInk}>
            {notSaved}
          </Txt>
        }
      />
      <GroupCard>
        {KINDS.map(({key, icon, tone}) => {
          const [title, line] = [t(`profile.notif.${key}`), t(`profile.notif.${key}Sub`)];
          return (
            <View
              key={key}
              accessible
              accessibilityRole="switch"
              accessibilityState={{checked: false, disabled: true}}
              accessibilityLabel={`${title}. ${line}. ${notSaved}`}
              style={styles.row}
            >
              <IconBadge icon={icon} tone={tone} />
              <View style={styles.texts}>
                <Text style={[type.rowTitle, {color: color.ink}]}>{title}</Text>
                <Text style={[type.rowSub, {color: color.slate}]}>{line}</Text>
              </View>
              <Toggle on={false} locked />
            </View>
          );
        })}
      </GroupCard>
      <Txt variant="small" color={color.slate}>
        {t('profile.notif.note')}
      </Txt>
    </>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: 14, paddingVertical: space.m},
  texts: {flex: 1, minWidth: 0, gap: 2},
});

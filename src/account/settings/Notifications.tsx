import {View} from 'react-native';
import {useT} from '../../i18n';
import {color, SectionHeader, Txt} from '../../ui';
import {GroupCard, InfoRow, Toggle} from '../kit/SettingsCards';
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
            >
              <InfoRow
                icon={icon}
                tone={tone}
                title={title}
                line={line}
                trailing={<Toggle on={false} locked />}
              />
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

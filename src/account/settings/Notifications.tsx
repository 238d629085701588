import {useT} from '../../i18n';
import {color, GroupCard, SectionHeader, ToggleRow, Txt} from '../../ui';
import '../texts/settings';

const KINDS = [
  {key: 'ballots', icon: 'ballot-box', tone: 'green'},
  {key: 'messages', icon: 'message', tone: 'coral'},
  {key: 'receipt', icon: 'receipt', tone: 'blue'},
  {key: 'sms', icon: 'phone', tone: 'amber'},
] as const;

/** Shows what members will be able to choose. The choice can't be saved yet, and the page says so. */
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
        {KINDS.map(({key, icon, tone}) => (
          <ToggleRow
            key={key}
            icon={icon}
            tone={tone}
            title={t(`profile.notif.${key}`)}
            line={t(`profile.notif.${key}Sub`)}
            on={false}
            spokenNote={notSaved}
          />
        ))}
      </GroupCard>
      <Txt variant="small" color={color.slate}>
        {t('profile.notif.note')}
      </Txt>
    </>
  );
}

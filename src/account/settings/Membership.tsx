import {orgNameOf} from '../../core/session/organisationName';
import type {UserProfile} from '../../core/session/UserProfile';
import {useT} from '../../i18n';
import {EmptyState, Facts, SectionHeader} from '../../ui';
import {roleFact} from '../profile/memberFacts';
import '../texts/ownPages';
import '../texts/settings';

export function Membership({user}: {user: UserProfile | null}) {
  const {t} = useT();
  return (
    <>
      <SectionHeader variant="title" title={t('profile.membership')} />
      {user?.organizationId ? (
        <Facts
          rows={[
            {label: t('profile.organisation'), value: orgNameOf(user)},
            {label: t('profile.memberNo'), value: user.memberNumber, mono: true},
            {label: t('profile.voterNo'), value: user.voterId, mono: true},
            {label: t('profile.ward'), value: user.ward},
            {label: t('profile.constituency'), value: user.constituency},
            {label: t('profile.branch'), value: user.branch?.name},
            roleFact(user),
          ]}
        />
      ) : (
        <EmptyState icon="user" title={t('profile.noOrg')} body={t('profile.noOrgBody')} />
      )}
    </>
  );
}

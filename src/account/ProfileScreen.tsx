import {useNavigation} from '@react-navigation/native';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {orgNameOf} from '../core/session/organisationName';
import {useAuthStore} from '../core/session/session';
import type {UserProfile} from '../core/session/UserProfile';
import {type Translate, useT} from '../i18n';
import {fmtDate} from '../i18n/dates';
import {color, Facts, GroupCard, ListRow, Screen, SectionHeader, TopBar, Txt} from '../ui';
import {SignOutButton} from './kit/SignOutButton';
import {type BallotsCast, useBallotsCast} from './profile/ballotsCast';
import {useBiometricRecords} from './profile/biometricRecords';
import {identityRows} from './profile/identityRows';
import {docLabel, kycView, maskId, roleFact} from './profile/memberFacts';
import {StatusRow} from './profile/StatusRow';
import {useOpenIdentity} from './profile/useOpenIdentity';
import {askToSignOut} from './settings/askToSignOut';
import './texts/ownPages';
import './texts/profile';

/** Shows the member's details as the server has them. Nothing can be changed here. */
export function ProfileScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const openIdentity = useOpenIdentity();
  const user = useAuthStore(session => session.user);
  const ballotsCast = useBallotsCast();
  const records = useBiometricRecords();
  useRefreshOnFocus(() => {}, {again: () => useAuthStore.getState().refreshProfile()});
  const isVerified = kycView(user?.kycStatus).done;
  const places = [
    {label: t('profile.county'), value: user?.county},
    {label: t('profile.constituency'), value: user?.constituency},
    {label: t('profile.ward'), value: user?.ward},
    {label: t('profile.pollingStation'), value: user?.pollingStation},
  ];

  return (
    <Screen
      header={
        <TopBar
          variant="stack"
          title={t('profile.personal')}
          subtitle={user?.fullName}
          onBack={navigation.goBack}
        />
      }
    >
      {!isVerified && <IdentityReminder user={user} onPress={openIdentity} />}

      <SectionHeader variant="title" title={t('profile.personal')} />
      <Facts rows={personalFacts(t, user)} />
      <Note text={t('profile.locked')} />

      {places.some(({value}) => value) && (
        <>
          <SectionHeader variant="title" title={t('profile.where')} />
          <Facts rows={places} />
        </>
      )}

      <SectionHeader
        variant="title"
        title={t('profile.biometrics')}
        link={{
          label: t('profile.details'),
          accessibilityLabel: t('profile.detailsA11y'),
          onPress: openIdentity,
        }}
      />
      <GroupCard>
        {identityRows(t, user, records).map((row, index, rows) => (
          <StatusRow key={row.name} {...row} last={index === rows.length - 1} />
        ))}
      </GroupCard>
      <Note text={t('profile.checkedFrom')} />

      <SectionHeader variant="title" title={t('profile.membership')} />
      <Facts rows={membershipFacts(t, user, ballotsCast)} />
      <SignOutButton onPress={askToSignOut} />
    </Screen>
  );
}

const Note = ({text}: {text: string}) => (
  <Txt variant="small" color={color.slate}>
    {text}
  </Txt>
);

function IdentityReminder({user, onPress}: {user: UserProfile | null; onPress: () => void}) {
  const {t} = useT();
  const titles = {
    PENDING_REVIEW: t('profile.idInReview'),
    REJECTED: t('profile.idNotAccepted'),
  } as Record<string, string>;
  return (
    <ListRow
      size="large"
      glyph="identity"
      title={titles[user?.kycStatus ?? ''] ?? t('profile.idNotVerified')}
      subtitle={t('profile.idNext')}
      accessibilityLabel={t('profile.idA11y', {status: kycView(user?.kycStatus).label.toLowerCase()})}
      onPress={onPress}
    />
  );
}

function personalFacts(t: Translate, user: UserProfile | null) {
  // Cuts off the time that some servers store: a birthday is the same day in every time zone.
  const birthday = user?.dateOfBirth?.slice(0, 10);
  // Lets the long ID wrap after its hyphens.
  const accountId = user?.id.toUpperCase().replaceAll('-', '-\u200B');
  return [
    {label: t('profile.fullName'), value: user?.fullName},
    {label: t('profile.email'), value: user?.email},
    {label: t('profile.phone'), value: user?.phone},
    {label: docLabel(user?.documentType), value: maskId(user?.nationalId), mono: true},
    {label: t('profile.dob'), value: fmtDate(birthday, true)},
    {label: t('profile.since'), value: fmtDate(user?.createdAt, true)},
    {label: t('profile.accountId'), value: accountId, mono: true},
  ];
}

function membershipFacts(t: Translate, user: UserProfile | null, ballotsCast: BallotsCast) {
  const cast = {
    label: t('profile.ballotsCast'),
    value:
      ballotsCast === null
        ? t('profile.checking')
        : ballotsCast === 'unknown'
          ? t('profile.notKnownNow')
          : String(ballotsCast),
  };
  if (!user?.organizationId) return [{label: t('profile.organisation'), value: t('profile.noOrg')}, cast];
  return [
    {label: t('profile.organisation'), value: orgNameOf(user)},
    {label: t('profile.memberNo'), value: user.memberNumber, mono: true},
    {label: t('profile.branch'), value: user.branch?.name},
    roleFact(user),
    cast,
  ];
}

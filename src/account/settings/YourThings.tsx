import {useNavigation} from '@react-navigation/native';
import {isInReview, isVerified, type UserProfile} from '../../core/session/UserProfile';
import {type Translate, useT} from '../../i18n';
import {fmtDate} from '../../i18n/dates';
import {GroupCard, GroupRow, SectionHeader} from '../../ui';
import {useBallotsCast} from '../profile/ballotsCast';
import {placeOf} from '../profile/memberFacts';
import {useOpenIdentity} from '../profile/useOpenIdentity';
import '../texts/ownPages';
import '../texts/settings';

export function identityLine(t: Translate, user: UserProfile | null) {
  const {kycStatus, kycVerifiedAt, kycSubmittedAt} = user ?? {};
  if (isVerified(user)) {
    const date = fmtDate(kycVerifiedAt, true);
    return date ? t('profile.id.verifiedOnSteps', {date}) : t('profile.id.verifiedSteps');
  }
  if (isInReview(user)) {
    const date = fmtDate(kycSubmittedAt, true);
    return date ? t('profile.id.sentOnSteps', {date}) : t('profile.id.inReviewSteps');
  }
  return t(kycStatus === 'REJECTED' ? 'profile.id.notAcceptedRedo' : 'profile.id.notVerifiedNeeded');
}

interface YourThingsProps {
  user: UserProfile | null;
  /** Null while the number isn't known. */
  unread: number | null;
}

/** Links to the member's own pages. */
export function YourThings({user, unread}: YourThingsProps) {
  const {t, tPlural} = useT();
  const navigation = useNavigation();
  const openIdentity = useOpenIdentity();
  const ballotsCast = useBallotsCast();
  const place = placeOf(user);
  const isSubmitted = isVerified(user) || isInReview(user);
  return (
    <>
      <SectionHeader variant="title" title={t('profile.things')} />
      <GroupCard>
        <GroupRow
          icon="receipt"
          tone="green"
          title={t('profile.receipts')}
          subtitle={
            typeof ballotsCast === 'number' && ballotsCast > 0
              ? tPlural('profile.receipts.cast', ballotsCast)
              : t('profile.receipts.codes')
          }
          onPress={() => navigation.navigate('Receipts')}
        />
        <GroupRow
          icon="shield-check"
          tone="violet"
          title={t('nav.identity')}
          subtitle={identityLine(t, user)}
          onPress={() => (isSubmitted ? openIdentity() : navigation.navigate('Identity'))}
        />
        <GroupRow
          icon="message"
          tone="coral"
          title={t('profile.messages')}
          subtitle={unread ? t('profile.messagesNew', {count: unread}) : t('profile.messagesSub')}
          onPress={() => navigation.navigate('Messages')}
        />
        <GroupRow
          icon="user"
          tone="blue"
          title={t('profile.personal')}
          subtitle={t('profile.personalSub')}
          onPress={() => navigation.navigate('PersonalInfo')}
        />
        {place && (
          <GroupRow
            icon="map-pin"
            tone="amber"
            title={t('profile.where')}
            subtitle={place}
            onPress={() => navigation.navigate('PersonalInfo')}
          />
        )}
      </GroupCard>
    </>
  );
}

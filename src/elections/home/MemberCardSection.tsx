import {useState} from 'react';
import {Modal, ScrollView, StyleSheet, View} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {OrgMark} from '../../core/organisation/OrgMark';
import {identityTag} from '../../core/session/identityTag';
import {orgNameOf} from '../../core/session/organisationName';
import {isVerified, type UserProfile} from '../../core/session/UserProfile';
import {useT} from '../../i18n';
import {fmtMonthInDigits} from '../../i18n/dates';
import {color, Icon, IconButton, type IconName, MemberCard, SectionHeader, space, Txt} from '../../ui';
import {wardLine} from './memberWords';
import '../texts/home';

interface OwnCardProps {
  user: UserProfile;
  onPress?: () => void;
}

function OwnCard({user, onPress}: OwnCardProps) {
  const {t} = useT();
  const name = orgNameOf(user);
  const {logoUrl, brand} = user.organization ?? {};
  return (
    <MemberCard
      orgName={name}
      orgMark={logoUrl && <OrgMark name={name ?? ''} brand={brand} logoUrl={logoUrl} />}
      holderName={user.fullName}
      memberNo={user.memberNumber}
      voterNo={user.voterId}
      constituency={user.constituency}
      ward={user.ward}
      since={fmtMonthInDigits(user.joinedOrgAt)}
      verified={isVerified(user)}
      onPress={onPress}
      accessibilityHint={onPress && t('home.card.hint')}
      style={styles.card}
    />
  );
}

/** Shows the member's card. A press shows it on the whole screen, so that she can show it to others. */
export function MemberCardSection({user}: {user: UserProfile}) {
  const {t} = useT();
  const [isOpen, setIsOpen] = useState(false);
  const open = () => setIsOpen(true);
  return (
    <>
      <SectionHeader
        variant="title"
        title={t('home.card.title')}
        link={{label: t('home.card.show'), accessibilityLabel: t('home.card.showA11y'), onPress: open}}
      />
      <OwnCard user={user} onPress={open} />
      <CardSheet user={user} visible={isOpen} onClose={() => setIsOpen(false)} />
    </>
  );
}

interface CardSheetProps {
  user: UserProfile;
  visible: boolean;
  onClose: () => void;
}

function CardSheet({user, visible, onClose}: CardSheetProps) {
  const {t} = useT();
  const {top, bottom, left, right} = useSafeAreaInsets();
  const insets = {paddingTop: top, paddingBottom: bottom, paddingLeft: left, paddingRight: right};
  const verified = isVerified(user);
  return (
    <Modal
      visible={visible}
      animationType="fade"
      statusBarTranslucent
      accessibilityLabel={t('home.card.title')}
      onRequestClose={onClose}
    >
      <View style={[styles.sheet, insets]}>
        <View style={styles.head}>
          <Txt variant="section" color={color.white} accessibilityRole="header" style={styles.title}>
            {t('home.card.title')}
          </Txt>
          <IconButton icon="x" onInk accessibilityLabel={t('common.close')} onPress={onClose} />
        </View>
        <ScrollView contentContainerStyle={styles.middle}>
          <OwnCard user={user} />
          <View style={styles.line}>
            <Icon
              name={verified ? 'shield-check' : 'alert'}
              size={20}
              color={verified ? color.mint : color.white}
            />
            <Txt variant="bodyS" color={color.onInk86} style={styles.lineText}>
              {identityLine(user)}
            </Txt>
          </View>
        </ScrollView>
      </View>
    </Modal>
  );
}

const identityLine = (user: UserProfile | null) =>
  [identityTag(user?.kycStatus).label, wardLine(user)].filter(Boolean).join(' · ');

/** Shows whether the member's identity is verified, and her ward. */
export function IdentityLine({user}: {user: UserProfile | null}) {
  const {tone} = identityTag(user?.kycStatus);
  const icon: IconName = tone === 'ok' ? 'shield-check' : tone === 'warm' ? 'clock' : 'alert';
  return (
    <View style={styles.line}>
      <Icon name={icon} size={20} color={tone === 'ok' ? color.brandDeep : color.slate} />
      <Txt variant="bodyS" color={color.slate} style={styles.lineText}>
        {identityLine(user)}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {maxWidth: 460, alignSelf: 'center'},
  sheet: {flex: 1, backgroundColor: color.ink},
  head: {flexDirection: 'row', alignItems: 'center', gap: space.m, padding: space.gutter},
  title: {flex: 1},
  middle: {flexGrow: 1, justifyContent: 'center', gap: space.xl, padding: space.gutter},
  line: {flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.s},
  lineText: {flexShrink: 1},
});

import {useNavigation} from '@react-navigation/native';
import {Pressable, StyleSheet, Text, View} from 'react-native';
import {identityTag} from '../../core/session/identityTag';
import {isInReview, type UserProfile} from '../../core/session/UserProfile';
import {useT} from '../../i18n';
import {color, Guilloche, HIDDEN_WHEN_ENLARGED, Icon, Monogram, Pill, space, type} from '../../ui';
import {initialsOfName} from '../kit/initials';
import {kycView} from '../profile/memberFacts';
import '../texts/settings';

function pillToneOf(kycStatus: string | undefined) {
  const view = kycView(kycStatus);
  if (view.done) return 'mintOnInk';
  if (view.tone === 'neg') return 'warm';
  return isInReview({kycStatus}) ? 'amber' : 'white';
}

/** Shows who is signed in, and the state of her identity check. */
export function HeaderCard({user}: {user: UserProfile | null}) {
  const {t} = useT();
  const navigation = useNavigation();
  const view = kycView(user?.kycStatus);
  const name = user?.fullName;
  return (
    <View style={styles.band}>
      <Guilloche />
      {/* For screen readers only: others see from the tab bar which page this is. */}
      <Text accessibilityRole="header" style={styles.screenReaderOnly}>
        {t('nav.profile')}
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t('profile.header.a11y', {
          name: name || t('profile.header.yourProfile'),
          status: view.label.toLowerCase(),
        })}
        onPress={() => navigation.navigate('PersonalInfo')}
        style={({pressed}) => [styles.card, pressed && styles.pressed]}
      >
        <View {...HIDDEN_WHEN_ENLARGED}>
          <Monogram
            name={initialsOfName(name)}
            shape="round"
            size={68}
            background={color.orgAccent}
            color={color.orgInk}
          />
          {view.done && (
            <View style={styles.done}>
              <Icon name="check" size={14} strokeWidth={3.4} color={color.ink} />
            </View>
          )}
        </View>
        <View style={styles.texts}>
          <Text numberOfLines={2} style={[type.heroTitle, {color: color.white}]}>
            {name || t('profile.header.yourAccount')}
          </Text>
          {user?.email ? (
            <Text numberOfLines={1} style={[type.bodyS, styles.email]}>
              {user.email}
            </Text>
          ) : null}
          <Pill
            label={identityTag(user?.kycStatus).label}
            tone={pillToneOf(user?.kycStatus)}
            icon={view.done ? 'check' : undefined}
            style={styles.tag}
          />
        </View>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  // On an enlarged page the address continues on the next line.
  email: {color: color.onInk74, overflowWrap: 'anywhere'} as object,
  band: {overflow: 'hidden'},
  screenReaderOnly: {position: 'absolute', width: 1, height: 1, overflow: 'hidden', opacity: 0},
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.l,
    paddingHorizontal: space.gutter,
    paddingTop: space.l,
    paddingBottom: space.xl,
  },
  pressed: {opacity: 0.85},
  done: {
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: 26,
    height: 26,
    borderRadius: 13,
    borderWidth: 3,
    borderColor: color.ink,
    backgroundColor: color.brand,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: {flex: 1, minWidth: 0, gap: 2},
  tag: {marginTop: 6},
});

import {type NavigationProp, useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {Pressable, StyleSheet, Text, View} from 'react-native';
import {useParams} from '../core/navigation/useParams';
import {poweredByLine, useBrand} from '../core/organisation/brand';
import {useShownSignOutNotice} from '../core/session/signOutNotice';
import {useT} from '../i18n';
import {Callout, color, font, radius, size, space, type} from '../ui';
import {
  AUTH_HEADLINE,
  AUTH_SUBTITLE,
  AuthHero,
  AuthPage,
  AuthSheet,
  Highlight,
  SHEET_TITLE,
} from './kit/AuthPage';
import {AuthBrandRow, BrandRow, PoweredByLine} from './kit/BrandRow';
import {LanguageSwitch} from './kit/LanguageSwitch';
import {EmailSignIn} from './signIn/EmailSignIn';
import {PinSignIn} from './signIn/PinSignIn';
import {type LeaveSignIn, readLastSignIn, type SignInMethod} from './signIn/signInWith';
import './texts/signIn';

/**
 * The first screen of the signed-out app. It doesn't navigate after a sign-in: the new session replaces the screens.
 */
export function LoginScreen() {
  const {t} = useT();
  const params = useParams('Login');
  const navigation = useNavigation<NavigationProp<ReactNavigation.RootParamList, 'Login'>>();
  const brand = useBrand();
  const poweredBy = poweredByLine();
  const notice = useShownSignOutNotice();
  const [method, setMethod] = useSignInMethod(params.method);
  const [isAtPin, setIsAtPin] = useState(params.isAtPin ?? false);
  const [phone, setPhone] = useState(params.phone ?? '');
  const [email, setEmail] = useState(params.email ?? '');
  const [password, setPassword] = useState('');
  const [hasSwitched, setHasSwitched] = useState(false);

  const switchTo = (chosen: SignInMethod, atPin = false) => {
    setMethod(chosen);
    setIsAtPin(atPin);
    setHasSwitched(true);
  };

  /** Opens another page. What the member has typed is still here when she comes back. */
  const leaveFor: LeaveSignIn = (...to) => {
    navigation.setParams({method, isAtPin, phone, email});
    navigation.navigate(...to);
  };

  return (
    <AuthPage>
      <AuthHero>
        {brand ? <BrandRow brand={brand} /> : <AuthBrandRow />}
        <LanguageSwitch compact onInk testID="login-language" />
        <Text accessibilityRole="header" style={AUTH_HEADLINE}>
          {t('auth.login.headline')}
          <Highlight>{t('auth.login.headlineMint')}</Highlight>
        </Text>
        <Text style={AUTH_SUBTITLE}>{t('auth.login.lede')}</Text>
      </AuthHero>
      <AuthSheet>
        {notice && (
          <View accessibilityRole="alert">
            <Callout tone="signal">{t(notice)}</Callout>
          </View>
        )}
        <View style={styles.titleRow}>
          <Text accessibilityRole="header" style={SHEET_TITLE}>
            {t('auth.signIn')}
          </Text>
          <Text style={styles.install}>{t('auth.login.android')}</Text>
        </View>
        {method === 'pin' ? (
          <PinSignIn
            phone={phone}
            onPhone={setPhone}
            isAtPin={isAtPin}
            onAtPin={atPin => switchTo('pin', atPin)}
            autoFocus={hasSwitched}
            onUseEmail={() => switchTo('email')}
            leaveFor={leaveFor}
          />
        ) : (
          <EmailSignIn
            email={email}
            onEmail={setEmail}
            password={password}
            onPassword={setPassword}
            autoFocus={hasSwitched}
            onUsePin={() => switchTo('pin')}
            leaveFor={leaveFor}
          />
        )}
        <NewMemberButton onPress={() => leaveFor('Register')} />
        <Text style={styles.sharedPhone}>{t('auth.login.sharedPhone')}</Text>
        {poweredBy && <PoweredByLine text={poweredBy} />}
      </AuthSheet>
    </AuthPage>
  );
}

/** Returns the sign-in method asked for, or the one last used on this phone, or the PIN. */
function useSignInMethod(askedFor?: SignInMethod) {
  const [chosen, setChosen] = useState(askedFor);
  const [lastUsed, setLastUsed] = useState<SignInMethod | null>(null);
  useEffect(() => {
    let isMounted = true;
    readLastSignIn().then(used => {
      if (isMounted) setLastUsed(used);
    });
    return () => {
      isMounted = false;
    };
  }, []);
  return [chosen ?? lastUsed ?? 'pin', setChosen] as const;
}

function NewMemberButton({onPress}: {onPress: () => void}) {
  const {t} = useT();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t('auth.login.newMemberA11y')}
      onPress={onPress}
      style={({pressed}) => [styles.newMember, pressed && styles.pressed]}
    >
      <Text style={styles.newMemberText}>
        {t('auth.login.newMember')} <Text style={styles.create}>{t('auth.login.createAnAccount')}</Text>
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  titleRow: {flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space.m},
  install: {...type.caption, flexShrink: 1, textAlign: 'right', color: color.ink3},
  newMember: {
    minHeight: size.button,
    marginTop: space.s,
    paddingHorizontal: space.l,
    borderRadius: radius.pill,
    borderWidth: 1.5,
    borderColor: color.ink,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: {opacity: 0.8},
  newMemberText: {...type.body, textAlign: 'center', color: color.ink},
  create: {fontFamily: font.extrabold},
  sharedPhone: {...type.small, textAlign: 'center', color: color.slate},
});

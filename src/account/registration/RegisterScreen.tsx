import {StackActions, useNavigation, usePreventRemove} from '@react-navigation/native';
import {type ReactNode, useState} from 'react';
import {Alert, Pressable, StyleSheet, Text, View} from 'react-native';
import {usePreloadedFaceDetection} from '../../core/camera/usePreloadedFaceDetection';
import {toE164} from '../../core/phoneNumber';
import {type Translate, useT} from '../../i18n';
import {useLeaveGuard} from '../../platform/LeaveGuard';
import {ActionButton, color, font, LiveStatus, radius, size, space, type} from '../../ui';
import {openSignIn} from '../signIn/openSignIn';
import '../texts/registration';
import '../texts/signIn';
import {accountView} from './accountSetup/AccountStep';
import {CreatedDialog} from './CreatedDialog';
import {consentView} from './consent/ConsentStep';
import {detailsView} from './details/DetailsStep';
import {organizationView} from './organisation/OrganizationStep';
import {reviewView} from './review/ReviewStep';
import {StepFrame} from './StepFrame';
import {scanView} from './scan/IdScanStep';
import {type NewMember, type Step, useNewMember} from './useNewMember';

/** What a step shows and when it lets the member go on. */
interface StepView {
  title: string;
  body?: string;
  content: ReactNode;
  /** False hides the button, such as the scan's until the card has been read. */
  continueText: string | false;
  canContinue: boolean;
}

/** The steps in their order. */
const VIEWS: Record<Step, (member: NewMember, t: Translate, onContinue: () => void) => StepView> = {
  org: organizationView,
  scan: scanView,
  details: detailsView,
  consent: consentView,
  account: accountView,
  review: reviewView,
};
const STEPS = Object.keys(VIEWS) as Step[];

/** Registers a new member. What she has entered is forgotten when the screen closes. */
export function RegisterScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const [step, setStep] = useState<Step>('org');
  const [isAskedToStay, setIsAskedToStay] = useState(false);
  const member = useNewMember(step, setStep, isAskedToStay);
  const {organization, scan, ticked, account, isCreating, isCreated, progress} = member;

  const stepIndex = STEPS.indexOf(step);

  // The new member's first identity step is the selfie, so its face detector loads while she fills in the rest.
  usePreloadedFaceDetection(stepIndex > STEPS.indexOf('details'));

  const goBack = () => {
    if (isCreating) return;
    if (step === 'org') return navigation.goBack();
    if (step === 'account' && !account.isFirst) return account.back();
    if (step === 'review') account.goToLast();
    setStep(STEPS[stepIndex - 1]!);
  };

  const hasInput =
    !!scan.photos.front || !!scan.photos.back || ticked.length > 0 || account.draft.phone !== '';
  useLeaveGuard(hasInput && !isCreated);
  usePreventRemove(!isCreated && (hasInput || step !== 'org'), ({data: {action}}) => {
    // While the account is being created the member must stay: the response is shown here.
    if (isCreating) return;
    // The phone's back button does the same as the one on the page.
    if (step !== 'org' && action.type === 'GO_BACK') return goBack();
    const leave = () => navigation.dispatch(action);
    if (!hasInput) return leave();
    setIsAskedToStay(true);
    Alert.alert(t('auth.reg.leaveTitle'), t('auth.reg.leaveBody'), [
      {text: t('auth.reg.stay'), style: 'cancel', onPress: () => setIsAskedToStay(false)},
      {text: t('auth.reg.leave'), style: 'destructive', onPress: leave},
    ]);
  });

  const view = VIEWS[step](member, t, handleContinue);
  function handleContinue() {
    if (!view.canContinue) return;
    if (step === 'account' && !account.isLast) return account.next();
    if (step === 'review') return void member.create();
    setStep(STEPS[stepIndex + 1]!);
  }
  const signIn = () => {
    const {email, phone} = account.draft;
    openSignIn(
      navigation,
      account.signsInByEmail
        ? {method: 'email', email: email.trim()}
        : {method: 'pin', phone: toE164(phone) ?? phone},
    );
  };

  const isLast = step === 'review';
  const page = step === 'account' ? account.page : step;
  return (
    <StepFrame
      page={page}
      steps={STEPS.map(name => t(`auth.reg.step.${name}`))}
      current={stepIndex}
      subtitle={step === 'org' ? undefined : organization?.name}
      title={view.title}
      body={view.body}
      onBack={goBack}
      footer={
        <>
          {view.continueText && (
            <ActionButton
              variant="green"
              title={view.continueText}
              icon={isLast ? undefined : 'forward'}
              leadingIcon={isLast ? 'user-check' : undefined}
              disabled={!view.canContinue}
              loading={isCreating}
              onPress={handleContinue}
            />
          )}
          <View accessibilityLiveRegion="polite">{progress && <LiveStatus label={t(progress)} />}</View>
          <AlreadyMember
            // Each page gets a new button, which ignores the second tap of a double tap on the page before.
            key={page}
            disabled={isCreating}
            onPress={account.draft.phone ? signIn : () => navigation.dispatch(StackActions.popTo('Login'))}
          />
          <Text style={styles.footer}>{t('auth.reg.footer')}</Text>
        </>
      }
    >
      {view.content}
      <CreatedDialog visible={isCreated} onSignIn={signIn} />
    </StepFrame>
  );
}

function AlreadyMember({disabled, onPress}: {disabled: boolean; onPress: () => void}) {
  const {t} = useT();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t('auth.reg.haveAccountA11y')}
      disabled={disabled}
      onPress={onPress}
      style={({pressed}) => [styles.pill, pressed && {opacity: 0.8}]}
    >
      <Text style={styles.pillText}>
        {t('auth.reg.alreadyMember')} <Text style={{fontFamily: font.extrabold}}>{t('auth.signIn')}</Text>
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  pill: {
    minHeight: size.button,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.l,
    borderWidth: 1.5,
    borderRadius: radius.pill,
    borderColor: color.ink,
  },
  pillText: {...type.body, textAlign: 'center', color: color.ink},
  footer: {...type.small, textAlign: 'center', color: color.slate},
});

import {StackActions, useNavigation, usePreventRemove} from '@react-navigation/native';
import {type ReactNode, useEffect, useState} from 'react';
import {Alert, Pressable, StyleSheet, Text, View} from 'react-native';
import {apiClient} from '../../core/api/apiClient';
import {toE164} from '../../core/phoneNumber';
import {uuid} from '../../core/uuid';
import {useT} from '../../i18n';
import {useCounties} from '../../identity';
import {useLeaveGuard} from '../../platform/LeaveGuard';
import {ActionButton, color, font, LiveStatus, radius, size, space, type} from '../../ui';
import {ConsentPurposes} from '../consent/ConsentPurposes';
import {consentComplete} from '../consent/consent';
import {openSignIn} from '../signIn/openSignIn';
import '../texts/consent';
import '../texts/registration';
import '../texts/signIn';
import {AccountStep, accountContinueText, accountHeader} from './accountSetup/AccountStep';
import {useAccountSetup} from './accountSetup/useAccountSetup';
import {knownUnder18} from './ageRule';
import {CreatedDialog} from './CreatedDialog';
import {useIdRead} from './cardRead/useIdRead';
import {DetailsStep} from './details/DetailsStep';
import {isCardComplete} from './memberRegistration';
import {OrganizationStep} from './organisation/OrganizationStep';
import {useOrganizations} from './organisation/useOrganizations';
import {ReviewStep} from './review/ReviewStep';
import {StepFrame} from './StepFrame';
import {IdScanStep, isCardRead, scanHeader} from './scan/IdScanStep';
import {useCardScan} from './scan/useCardScan';
import {useCreateAccount} from './useCreateAccount';
import '../texts/idScan';
import '../texts/cardDetails';

const STEPS = ['org', 'scan', 'details', 'consent', 'account', 'review'] as const;
type Step = (typeof STEPS)[number];

const NO_PLACES = {constituency: '', ward: ''};

/** What a step shows and when it lets the member go on. */
interface StepView {
  title: string;
  body?: string;
  content: ReactNode;
  continueText: string;
  canContinue: boolean;
}

/** The one way by which a person joins an organisation. Nothing of it is kept once the screen closes. */
export function RegisterScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const [step, setStep] = useState<Step>('org');
  const [voting, setVoting] = useState(NO_PLACES);
  const [ticked, setTicked] = useState<string[]>([]);
  const [isAdult, setIsAdult] = useState(false);

  const organizations = useOrganizations();
  const organization = organizations.chosen;
  const card = useIdRead();
  useCounties();
  const [check] = useState(() => `registration-${uuid()}`);
  const scan = useCardScan({
    check,
    isShown: step === 'scan',
    card,
    onRead: () => setStep('details'),
    onReset: () => setVoting(NO_PLACES),
  });
  const {dateOfBirth} = card.fields;
  const isUnder18 = knownUnder18(dateOfBirth);
  const account = useAccountSetup({phoneRequired: usePhoneRequired(), dateOfBirth});
  const {handleRegister, isCreating, progress, isCreated} = useCreateAccount({
    check,
    idRead: card.idRead,
    onPhoneUnconfirmed: account.phoneCode.forgetConfirmation,
  });

  const at = STEPS.indexOf(step);
  const goBack = () => {
    if (isCreating) return;
    if (step === 'org') return navigation.goBack();
    if (step === 'account' && !account.isFirst) return account.back();
    if (step === 'review') account.goToLast();
    setStep(STEPS[at - 1]!);
  };
  const handleRescan = () => {
    scan.startOver();
    setStep('scan');
  };

  const hasEntered =
    !!scan.photos.front || !!scan.photos.back || ticked.length > 0 || account.draft.phone !== '';
  useLeaveGuard(hasEntered && !isCreated);
  usePreventRemove(!isCreated && (hasEntered || step !== 'org'), ({data: {action}}) => {
    // The request goes out with what the member sees, and its answer has to find her.
    if (isCreating) return;
    // The phone's own back step does what the button does.
    if (step !== 'org' && action.type === 'GO_BACK') return goBack();
    const leave = () => navigation.dispatch(action);
    if (!hasEntered) return leave();
    Alert.alert(t('auth.reg.leaveTitle'), t('auth.reg.leaveBody'), [
      {text: t('auth.reg.stay'), style: 'cancel'},
      {text: t('auth.reg.leave'), style: 'destructive', onPress: leave},
    ]);
  });

  const views: Record<Step, () => StepView> = {
    org: () => ({
      title: t('auth.reg.s1Title'),
      body: t('auth.reg.s1Body'),
      content: <OrganizationStep organizations={organizations} />,
      continueText: t('common.continue'),
      canContinue: organization !== null,
    }),
    scan: () => ({
      ...scanHeader({scan, card}, t),
      content: <IdScanStep scan={scan} card={card} />,
      continueText: t('auth.reg.ctaContinueRead'),
      canContinue: true,
    }),
    details: () => ({
      title: t('auth.reg.s3Title'),
      body: t(card.readSource === 'device' ? 'auth.reg.s3BodyPhone' : 'auth.reg.s3BodyServer'),
      content: (
        <DetailsStep
          organization={organization}
          card={card}
          photos={scan.photos}
          isUnder18={isUnder18}
          voting={voting}
          onVoting={setVoting}
          onRescan={handleRescan}
        />
      ),
      continueText: t('common.continue'),
      canContinue: isCardComplete(card.fields) && !isUnder18,
    }),
    consent: () => ({
      title: t('auth.consent.title'),
      body: t('auth.reg.s4Body'),
      content: (
        <>
          <ConsentPurposes ticked={ticked} onChange={setTicked} />
          <Text style={styles.note}>
            {t('auth.consent.orgUses', {org: organization?.name || t('auth.consent.yourOrg')})}
          </Text>
        </>
      ),
      continueText: t('auth.reg.ctaAgree'),
      canContinue: consentComplete(ticked),
    }),
    account: () => ({
      ...accountHeader(account, t),
      content: <AccountStep account={account} onContinue={handleContinue} />,
      continueText: t(accountContinueText(account)),
      canContinue: account.isReady,
    }),
    review: () => ({
      title: t('auth.reg.s6Title'),
      body: t('auth.reg.s6Body'),
      content: (
        <ReviewStep
          organization={organization}
          card={card}
          photos={scan.photos}
          voting={voting}
          ticked={ticked}
          account={account}
          isUnder18={isUnder18}
          isAdult={isAdult}
          onAdult={setIsAdult}
          onRescan={handleRescan}
          held={isCreating}
        />
      ),
      continueText: t('auth.createAccount'),
      canContinue: isAdult && !isUnder18 && consentComplete(ticked),
    }),
  };
  const view = views[step]();

  function handleContinue() {
    if (!view.canContinue) return;
    if (step === 'account' && !account.isLast) return account.next();
    if (step !== 'review') return setStep(STEPS[at + 1]!);
    const {draft, useEmail} = account;
    void handleRegister({
      organizationId: organization?.id ?? '',
      form: card.form,
      voting,
      ticked,
      draft,
      useEmail,
      isAdult,
    });
  }
  const signIn = () => {
    const {email, phone} = account.draft;
    openSignIn(
      navigation,
      account.useEmail
        ? {method: 'email', email: email.trim()}
        : {method: 'pin', phone: toE164(phone) ?? phone},
    );
  };

  const isLast = step === 'review';
  return (
    <StepFrame
      shown={step === 'account' ? account.page : step}
      steps={STEPS.map(name => t(`auth.reg.step.${name}`))}
      current={at}
      subtitle={step === 'org' ? undefined : organization?.name}
      title={view.title}
      body={view.body}
      onBack={goBack}
      footer={
        <>
          {(step !== 'scan' || isCardRead({scan, card})) && (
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

/** Until the server has said otherwise, every number must be confirmed. */
function usePhoneRequired() {
  const [isRequired, setIsRequired] = useState(true);
  useEffect(() => {
    void apiClient.getRegistrationConfig().then(({phoneRequired}) => setIsRequired(Boolean(phoneRequired)));
  }, []);
  return isRequired;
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
  note: {...type.small, color: color.slate},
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

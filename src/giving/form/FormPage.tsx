import {type ReactNode, useEffect, useRef, useState} from 'react';
import {RefreshControl, StyleSheet, Text, View} from 'react-native';
import {cardPaletteOf, type OrgColours} from '../../core/organisation/colours';
import type {UserProfile} from '../../core/session/UserProfile';
import {useT} from '../../i18n';
import {fmtKes} from '../../i18n/numbers';
import {scrollToSection} from '../../platform/comeIntoView';
import {
  ActionButton,
  color,
  EmptyState,
  ErrorLine,
  FailedState,
  font,
  GuardedSlot,
  Icon,
  IconButton,
  Screen,
  SectionHeader,
  SkeletonCard,
  space,
  TopBar,
  type,
  useIsEnlarged,
  WhiteFooter,
} from '../../ui';
import type {MemberAppeals} from '../appeals';
import {spokenKes} from '../giftRules';
import '../texts/form';
import {AmountGrid, OtherAmount} from './AmountGrid';
import {AppealCard} from './AppealCard';
import {AppealPicker} from './AppealPicker';
import {DemoBanner} from './DemoBanner';
import {MonthlyCard} from './MonthlyCard';
import {PhoneCard} from './PhoneCard';
import type {GiftForm} from './useGiftForm';

export interface FormPageProps {
  form: GiftForm;
  user: UserProfile | null;
  /** Null until the appeals have loaded, and if the server refuses them. */
  appeals: MemberAppeals | null;
  loadState: 'loading' | 'failed' | 'ready';
  refreshing: boolean;
  onReload: () => Promise<unknown>;
  orgName: string | null;
  demo: boolean;
  sending: boolean;
  error: string | null;
  onChange: () => void;
  onPay: () => void;
  onBack: () => void;
  /** The member's own gifts, below the form; false if the server keeps no list of them. */
  yourGiving: ReactNode;
}

/** Shows the form for a gift, and the gifts so far. */
export function FormPage({form, user, appeals, loadState, orgName, yourGiving, ...page}: FormPageProps) {
  const {t} = useT();
  const gifts = useRef<View>(null);
  const {appeal, amountKes} = form;
  const isReady = loadState === 'ready' && appeal !== null;
  const payTitle = (format: (amount: number) => string) =>
    amountKes === null ? t('give.pay') : t('give.payAmount', {amount: format(amountKes)});
  // On a zoomed page the pay button is at the end of the form instead of in the footer.
  const isEnlarged = useIsEnlarged();
  const pay = isReady && (
    <>
      {form.hasAppealClosed && <ErrorLine text={t('give.appealClosed', {title: appeal.title})} />}
      {/* When the appeal closes, a tap that is under way was meant for that one. Her own choice needs no such wait. */}
      <GuardedSlot contentKey={form.hasAppealClosed ? appeal.id : 'chosen'}>
        <ActionButton
          variant="green"
          leadingIcon="phone"
          title={payTitle(fmtKes)}
          accessibilityLabel={payTitle(spokenKes)}
          loading={page.sending}
          onPress={page.onPay}
        />
      </GuardedSlot>
      <Text style={[type.small, styles.footNote]}>{t('give.pinShort')}</Text>
    </>
  );
  return (
    <Screen
      refreshControl={<RefreshControl refreshing={page.refreshing} onRefresh={page.onReload} />}
      header={
        <TopBar
          variant="stack"
          title={t('give.title', {org: orgName ?? t('give.yourPartyLower')})}
          subtitle={[user?.fullName, user?.branch?.name].filter(Boolean).join(' · ') || undefined}
          onBack={page.onBack}
          right={
            yourGiving && (
              <IconButton
                icon="receipt"
                accessibilityLabel={t('give.giftsA11y')}
                onPress={() => scrollToSection(gifts.current)}
              />
            )
          }
        />
      }
      footer={!isEnlarged && pay && <WhiteFooter>{pay}</WhiteFooter>}
    >
      {page.demo && <DemoBanner />}
      {loadState === 'loading' && <SkeletonCard />}
      {loadState === 'failed' && <FailedState title={t('give.loadFailed')} onRetry={page.onReload} />}
      {loadState === 'ready' && !appeal && (
        <EmptyState
          icon="info"
          title={t('give.closed.title')}
          body={t('give.closed.body', {org: orgName ?? t('give.yourParty')})}
          actionLabel={t('common.back')}
          onAction={page.onBack}
        />
      )}
      {isReady && (
        <>
          <Fields
            form={form}
            appeals={appeals}
            brand={appeals?.org?.brand ?? user?.organization?.brand}
            disabled={page.sending}
            onChange={page.onChange}
          />
          {page.error && <ErrorLine text={page.error} />}
          {isEnlarged && pay}
        </>
      )}
      <View ref={gifts} style={styles.section}>
        {yourGiving}
      </View>
      {isReady && (
        <View style={styles.money}>
          <Icon name="shield" color={color.slate} />
          <Text style={[type.small, styles.moneyText]}>
            <Text style={{fontFamily: font.bold}}>{t('give.citizens')}</Text>{' '}
            {t('give.moneyLine', {org: orgName ?? t('give.yourPartyLower')})}
          </Text>
        </View>
      )}
    </Screen>
  );
}

interface FieldsProps {
  form: GiftForm;
  appeals: MemberAppeals | null;
  brand: OrgColours | undefined;
  disabled: boolean;
  onChange: () => void;
}

function Fields({form, appeals, brand, disabled, onChange}: FieldsProps) {
  const {t} = useT();
  const listed = appeals?.appeals ?? [];
  const [isOpen, setIsOpen] = useState(false);
  useEffect(() => setIsOpen(true), []);
  if (!form.appeal) return null;
  return (
    <>
      {listed.length > 1 && (
        <AppealPicker
          appeals={listed}
          selectedId={form.appeal.id}
          disabled={disabled}
          onSelect={appeal => {
            form.selectAppeal(appeal);
            onChange();
          }}
        />
      )}
      <AppealCard appeal={form.appeal} palette={cardPaletteOf(brand)} />
      <SectionHeader variant="title" title={t('give.yourGift')} note="KES" />
      <AmountGrid form={form} onChange={onChange} />
      {form.choice === 'other' && (
        <View ref={form.amountProblem ? form.wrongField : undefined}>
          {/* When the member comes back to the form, perhaps for the phone number, the keyboard would cover that field. */}
          <OtherAmount form={form} onChange={onChange} autoFocus={isOpen} />
        </View>
      )}
      <MonthlyCard form={form} />
      <View ref={form.phoneProblem && !form.amountProblem ? form.wrongField : undefined}>
        <PhoneCard form={form} onChange={onChange} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  footNote: {textAlign: 'center', color: color.slate},
  section: {gap: space.sheetGap},
  money: {flexDirection: 'row', gap: space.s, paddingHorizontal: space.xs},
  moneyText: {flex: 1, color: color.slate},
});

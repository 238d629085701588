import {type ReactNode, useLayoutEffect, useRef} from 'react';
import {type ScrollView, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {Stepper, TopBar, useReducedMotion} from '../../ui';
import {AUTH_HEADLINE, AUTH_SUBTITLE, AuthHero, AuthPage, AuthSheet} from '../kit/AuthPage';
import '../texts/registration';

interface StepFrameProps {
  /** Names the current page. Another name scrolls to the top. */
  page: string;
  steps: string[];
  current: number;
  subtitle?: string;
  title: string;
  body?: string;
  onBack: () => void;
  children: ReactNode;
  /** Stays as it is from step to step, while the children fade in. */
  footer: ReactNode;
}

/** The frame of a registration step: how far the member is, and what she is asked for. */
export function StepFrame({
  page,
  steps,
  current,
  subtitle,
  title,
  body,
  onBack,
  children,
  footer,
}: StepFrameProps) {
  const {t} = useT();
  const scrollView = useRef<ScrollView>(null);
  // One step may have several headings, such as for the front and the back of a card.
  const heading = `${page} ${title}`;
  const fadesIn = !useReducedMotion() && styles.fadingIn;

  // `page` is a dependency so that each page begins at its top.
  useLayoutEffect(() => {
    scrollView.current?.scrollTo({y: 0, animated: false});
  }, [page]);

  return (
    <AuthPage scrollRef={scrollView} page={heading}>
      <AuthHero>
        <TopBar
          variant="stack"
          onInk
          title={t('auth.createAccount')}
          subtitle={subtitle}
          onBack={onBack}
          step={{current: current + 1, total: steps.length}}
          style={styles.bar}
        />
        <Stepper onInk steps={steps} current={current} accessibilityLabel={t('auth.reg.stepsA11y')} />
        <View key={heading} style={[styles.header, fadesIn]}>
          <Text accessibilityRole="header" style={AUTH_HEADLINE}>
            {title}
          </Text>
          {body ? <Text style={AUTH_SUBTITLE}>{body}</Text> : null}
        </View>
      </AuthHero>
      <AuthSheet>
        <View key={page} style={[styles.body, fadesIn]}>
          {children}
        </View>
        {footer}
      </AuthSheet>
    </AuthPage>
  );
}

const styles = StyleSheet.create({
  bar: {paddingHorizontal: 0, paddingTop: 0, paddingBottom: 0},
  header: {gap: 10},
  body: {gap: 14},
  fadingIn: {
    animationKeyframes: {from: {opacity: 0}, to: {opacity: 1}},
    animationDuration: '300ms',
  } as ViewStyle,
});

import {type ReactNode, useState} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {type HelpTexts, InfoSheet} from '../../core/camera/InfoSheet';
import {CameraLayout, color, Guilloche, space, Txt, useShortWindow} from '../../ui';
import type {StepProgress} from './stepLabels';

interface InkPageProps {
  title: string;
  step?: StepProgress;
  onClose: () => void;
  help: HelpTexts;
  children: ReactNode;
  /** The buttons under the content. */
  actions?: ReactNode;
}

/** A dark page for steps without a camera, in the style of the camera screens, with a help sheet. */
export function InkPage({title, step, onClose, help, children, actions}: InkPageProps) {
  const {bottom} = useSafeAreaInsets();
  const isShort = useShortWindow();
  const [isHelpOpen, setIsHelpOpen] = useState(false);
  return (
    <CameraLayout
      title={title}
      step={step}
      onLeft={onClose}
      onHelp={() => setIsHelpOpen(true)}
      background={color.cameraInk}
    >
      <View style={styles.page}>
        <Guilloche center={{x: 0.5, y: 0.2}} rx={190} ry={52} />
        <ScrollView contentContainerStyle={[styles.content, isShort && styles.short]}>{children}</ScrollView>
        {actions && <View style={[styles.actions, {paddingBottom: space.l + bottom}]}>{actions}</View>}
      </View>
      <InfoSheet {...help} visible={isHelpOpen} onClose={() => setIsHelpOpen(false)} />
    </CameraLayout>
  );
}

/** The heading of a dark page. A screen reader announces when it changes. */
export function InkHeading({title, body}: {title: string; body?: string | null}) {
  return (
    <View accessibilityLiveRegion="polite" style={styles.heading}>
      <Txt accessibilityRole="header" variant="h1" color={color.white} align="center">
        {title}
      </Txt>
      {body && (
        <Txt variant="bodyXL" color={color.onInk74} align="center">
          {body}
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, overflow: 'hidden'},
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.xl,
    padding: space.xxl,
    width: '100%',
    maxWidth: 560,
    alignSelf: 'center',
  },
  short: {gap: space.m, padding: space.l},
  heading: {gap: space.s, alignSelf: 'stretch'},
  actions: {
    gap: space.m,
    paddingHorizontal: space.gutter,
    paddingTop: space.s,
    width: '100%',
    maxWidth: 560,
    alignSelf: 'center',
  },
});

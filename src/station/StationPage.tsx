import type {ComponentProps, ReactElement, ReactNode} from 'react';
import {type RefreshControlProps, StyleSheet, View} from 'react-native';
import {Callout, IconBadge, type IconName, Screen, space, TopBar, Txt, WhiteFooter} from '../ui';
import {BelowStationBar} from './StationBar';
import {stationErrorText} from './stationRules';

interface StationPageProps extends Omit<ComponentProps<typeof TopBar>, 'variant' | 'right'> {
  children?: ReactNode;
  footer?: ReactNode;
  refreshControl?: ReactElement<RefreshControlProps>;
  /** Which page is shown, where a screen shows several one after the other. */
  page?: string;
}

/** Shows a station page with the station bar and its title. */
export const StationPage = ({children, footer, refreshControl, page, ...bar}: StationPageProps) => (
  <BelowStationBar>
    <Screen
      tabBar={false}
      refreshControl={refreshControl}
      page={page}
      header={<TopBar variant="stack" {...bar} />}
      footer={footer && <WhiteFooter>{footer}</WhiteFooter>}
    >
      {children}
    </Screen>
  </BelowStationBar>
);

interface StationHeadProps {
  icon: IconName;
  tone?: 'green' | 'coral' | 'grey';
  title: string;
  line: string;
  children?: ReactNode;
}

/** Shows what a page is about, large in its middle. */
export const StationHead = ({icon, tone = 'green', title, line, children}: StationHeadProps) => (
  <View style={styles.head}>
    <IconBadge size={80} icon={icon} tone={tone} />
    <Txt variant="h1" align="center" accessibilityRole="header">
      {title}
    </Txt>
    <Txt align="center">{line}</Txt>
    {children}
  </View>
);

interface StationErrorProps {
  failure?: unknown;
  /** Shown instead of the failure's own message. */
  text?: string;
}

/** Shows what went wrong. Screen readers read it at once. */
export const StationError = ({
  failure,
  text = failure == null ? '' : stationErrorText(failure),
}: StationErrorProps) => (
  <View accessibilityRole="alert" accessibilityLiveRegion="assertive">
    {text !== '' && <Callout tone="signal">{text}</Callout>}
  </View>
);

const styles = StyleSheet.create({head: {alignItems: 'center', gap: space.m, paddingVertical: space.l}});

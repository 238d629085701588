import type {ComponentProps, ReactElement, ReactNode} from 'react';
import {type RefreshControlProps, View} from 'react-native';
import {Callout, Screen, TopBar, WhiteFooter} from '../ui';
import {BelowStationBar} from './StationBar';

interface StationPageProps extends Omit<ComponentProps<typeof TopBar>, 'variant' | 'right'> {
  children?: ReactNode;
  footer?: ReactNode;
  refreshControl?: ReactElement<RefreshControlProps>;
  /** Which page is shown, where a screen shows several one after the other. */
  page?: string;
}

/** The frame of the station's pages: its bar and the title above them. */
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

/** What went wrong, read aloud as it appears. */
export const StationError = ({text}: {text: string}) => (
  <View accessibilityRole="alert" accessibilityLiveRegion="assertive">
    {text !== '' && <Callout tone="signal">{text}</Callout>}
  </View>
);

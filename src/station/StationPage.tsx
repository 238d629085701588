import type {ComponentProps, ReactElement, ReactNode} from 'react';
import {type RefreshControlProps, StyleSheet, View} from 'react-native';
import {Callout, Screen, space, TopBar, WhiteFooter} from '../ui';
import {StationBar} from './StationBar';

interface StationPageProps extends Omit<ComponentProps<typeof TopBar>, 'variant' | 'right'> {
  children?: ReactNode;
  footer?: ReactNode;
  refreshControl?: ReactElement<RefreshControlProps>;
}

/** The frame of the station's pages: its bar, the title, and on a tablet a column that can be read. */
export const StationPage = ({children, footer, refreshControl, ...bar}: StationPageProps) => (
  <Screen
    tabBar={false}
    refreshControl={refreshControl}
    header={
      <>
        <StationBar />
        <TopBar variant="stack" {...bar} />
      </>
    }
    footer={
      footer && (
        <WhiteFooter>
          <View style={styles.foot}>{footer}</View>
        </WhiteFooter>
      )
    }
    contentContainerStyle={styles.column}
  >
    {children}
  </Screen>
);

/** What went wrong, read aloud as it appears. */
export const StationError = ({text}: {text: string}) => (
  <View accessibilityRole="alert" accessibilityLiveRegion="assertive">
    {text !== '' && <Callout tone="signal">{text}</Callout>}
  </View>
);

const COLUMN = 640;
const styles = StyleSheet.create({
  column: {width: '100%', maxWidth: COLUMN, alignSelf: 'center'},
  // The column keeps its gutters inside, the foot outside.
  foot: {width: '100%', maxWidth: COLUMN - 2 * space.gutter, alignSelf: 'center'},
});

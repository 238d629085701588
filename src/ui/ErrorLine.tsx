import type {ReactNode} from 'react';
import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {comeIntoView} from '../platform/comeIntoView';
import {Callout} from './Callout';
import {color, space, type} from './theme';

/** Read aloud and scrolled to as soon as it shows: it may stand far from the button that was pressed. */
const Announced = ({children}: {children: ReactNode}) => (
  <View ref={comeIntoView} accessibilityRole="alert" style={styles.announced}>
    {children}
  </View>
);

/** What went wrong with a page's action. */
export const ErrorLine = ({text}: {text: string}) => (
  <Announced>
    <Text style={[type.bodyS, {color: color.signalDeep}]}>{text}</Text>
  </Announced>
);

/** The same as a note, with room for more than a line. */
export const ErrorNote = ({children, style}: {children: ReactNode; style?: StyleProp<ViewStyle>}) => (
  <Announced>
    <Callout tone="signal" style={style}>
      {children}
    </Callout>
  </Announced>
);

const styles = StyleSheet.create({announced: {scrollMargin: space.l} as ViewStyle});

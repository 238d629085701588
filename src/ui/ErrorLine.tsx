import type {ReactNode} from 'react';
import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {comeIntoView} from '../platform/comeIntoView';
import {Callout} from './Callout';
import {color, space, type} from './theme';

/** Scrolls into view and is read aloud as soon as it appears, because the pressed button may be far away. */
const Announced = ({children}: {children: ReactNode}) => (
  <View ref={comeIntoView} accessibilityRole="alert" style={styles.announced}>
    {children}
  </View>
);

/** A line that says what went wrong with an action. */
export const ErrorLine = ({text}: {text: string}) => (
  <Announced>
    <Text style={[type.bodyS, {color: color.signalDeep}]}>{text}</Text>
  </Announced>
);

/** The same as `ErrorLine`, as a box with room for several lines. */
export const ErrorNote = ({children, style}: {children: ReactNode; style?: StyleProp<ViewStyle>}) => (
  <Announced>
    <Callout tone="signal" style={style}>
      {children}
    </Callout>
  </Announced>
);

const styles = StyleSheet.create({announced: {scrollMargin: space.l} as ViewStyle});

import type {ReactNode} from 'react';
import {View, type ViewProps} from 'react-native';
import {Perforation, TearLine} from './Perforation';
import {color} from './theme';

interface CounterfoilProps extends ViewProps {
  /** Shown below a tear line. Without a stub there is no tear line. */
  stub?: ReactNode;
  /** The colour behind the ticket. */
  backdrop?: string;
  padding?: number;
}

/** A white paper ticket with perforated edges. */
export function Counterfoil({
  children,
  stub,
  backdrop = color.ink,
  padding = 18,
  ...ticket
}: CounterfoilProps) {
  const paper = {backgroundColor: color.white, paddingHorizontal: padding, paddingBottom: 16};
  return (
    <View {...ticket}>
      <Perforation hole={backdrop} background={color.white} edge="top" />
      <View style={[paper, {paddingTop: 12}]}>{children}</View>
      {stub && (
        <>
          <TearLine backdrop={backdrop} />
          <View style={[paper, {paddingTop: 8}]}>{stub}</View>
        </>
      )}
      <Perforation hole={backdrop} background={color.white} edge="bottom" />
    </View>
  );
}

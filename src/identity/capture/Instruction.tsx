import {type StyleProp, View, type ViewStyle} from 'react-native';
import {color, space, Txt} from '../../ui';

interface InstructionProps {
  title: string;
  body?: string;
  style?: StyleProp<ViewStyle>;
}

/** What the member should do now, under a camera preview. */
export function Instruction({title, body, style}: InstructionProps) {
  return (
    <View style={[{gap: space.xs}, style]}>
      <Txt variant="lead" color={color.white}>
        {title}
      </Txt>
      {body ? (
        <Txt variant="bodyS" color={color.onInk74}>
          {body}
        </Txt>
      ) : null}
    </View>
  );
}

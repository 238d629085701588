import {Text} from 'react-native';
import {color, type} from '../../ui';

/** What went wrong with a page's action, read aloud as soon as it shows. */
export const ErrorLine = ({text}: {text: string}) => (
  <Text accessibilityRole="alert" style={[type.bodyS, {color: color.signalDeep}]}>
    {text}
  </Text>
);

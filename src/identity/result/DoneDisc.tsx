import {View} from 'react-native';
import {color, Icon} from '../../ui';

export const DoneDisc = ({size = 24}: {size?: number}) => (
  <View
    aria-hidden
    style={{
      width: size,
      height: size,
      borderRadius: size / 2,
      backgroundColor: color.brand,
      alignItems: 'center',
      justifyContent: 'center',
    }}
  >
    <Icon name="check" size={Math.round(size * 0.56)} strokeWidth={3.2} color={color.ink} />
  </View>
);

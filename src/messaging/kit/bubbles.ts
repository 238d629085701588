import type {ViewStyle} from 'react-native';
import {color} from '../../ui';

const bubble = {
  minWidth: 0,
  flexShrink: 1,
  borderRadius: 20,
  paddingHorizontal: 14,
  paddingVertical: 10,
  gap: 6,
} as const;

export const BUBBLE_MINE: ViewStyle = {
  ...bubble,
  maxWidth: '82%',
  borderBottomRightRadius: 6,
  backgroundColor: color.brand,
};

export const BUBBLE_OTHERS: ViewStyle = {
  ...bubble,
  maxWidth: '80%',
  borderBottomLeftRadius: 6,
  backgroundColor: color.white,
  borderWidth: 1,
  borderColor: color.cardLine,
};

import type {ViewStyle} from 'react-native';
import {space} from '../ui';

/** On a tablet the ballot stays as wide as eyes and fingers follow. */
export const column: ViewStyle = {width: '100%', maxWidth: 640, alignSelf: 'center'};
export const footColumn: ViewStyle = {...column, maxWidth: 640 - 2 * space.gutter, gap: space.s};

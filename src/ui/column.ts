import type {ViewStyle} from 'react-native';
import {space} from './theme';

const WIDEST = 640;

/** On a tablet a page stays as wide as eyes and fingers follow. */
export const column: ViewStyle = {width: '100%', maxWidth: WIDEST, alignSelf: 'center'};
/** The same for what has its gutters outside. */
export const innerColumn: ViewStyle = {...column, maxWidth: WIDEST - 2 * space.gutter};

import type {ViewStyle} from 'react-native';
import {space} from './theme';

const WIDEST = 640;

/** Limits the width of a page's content on tablets, where long lines are hard to read. */
export const readableWidth: ViewStyle = {width: '100%', maxWidth: WIDEST, alignSelf: 'center'};
/** The same limit for content whose side margins are outside of it. */
export const innerReadableWidth: ViewStyle = {...readableWidth, maxWidth: WIDEST - 2 * space.gutter};

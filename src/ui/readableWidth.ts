import type {ViewStyle} from 'react-native';
import {space} from './theme';

const MAX_WIDTH = 640;

/** Limits the width of a page's content on tablets, where long lines are hard to read. */
export const readableWidth: ViewStyle = {width: '100%', maxWidth: MAX_WIDTH, alignSelf: 'center'};
/** The same limit for content whose side margins are outside of it. */
export const innerReadableWidth: ViewStyle = {...readableWidth, maxWidth: MAX_WIDTH - 2 * space.gutter};

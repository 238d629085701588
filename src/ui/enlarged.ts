import {useWindowDimensions} from 'react-native';

/**
 * For pages that somebody with weak eyes has enlarged to 150 % or more. Spread one of these constants into a component
 * to say what happens to it there; `enlarged.css` has the rules. Names and amounts are more important than decoration.
 * Ordinary rows of text need no constant.
 */

/** True on an enlarged page, for layouts that `enlarged.css` can't adapt. */
export const useIsEnlarged = () => useWindowDimensions().width <= 300;

/** Hides what only decorates the words beside it. */
export const HIDDEN_WHEN_ENLARGED = {dataSet: {enlarged: 'hidden'}} as object;
/** Keeps a row on one line; only the words inside it wrap. */
export const ONE_LINE_WHEN_ENLARGED = {dataSet: {enlarged: 'one-line'}} as object;
/** Puts a row's field on a line of its own above the buttons. */
export const ABOVE_WHEN_ENLARGED = {dataSet: {enlarged: 'above'}} as object;
/** Puts a row's title on a line of its own below the buttons. */
export const BELOW_WHEN_ENLARGED = {dataSet: {enlarged: 'below'}} as object;
/** Puts a row's words on a line of their own. */
export const OWN_LINE_WHEN_ENLARGED = {dataSet: {enlarged: 'own-line'}} as object;

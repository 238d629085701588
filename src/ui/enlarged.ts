import {useWindowDimensions} from 'react-native';

/**
 * For pages that somebody has enlarged to 150 % and more, as weak eyes need them. What is spread into a piece here
 * says what it does there; `enlarged.css` has the rules. Names and amounts always win over what decorates them.
 * Rows of words do the right thing by themselves.
 */

/** For what must be laid out in another way. */
export const useIsEnlarged = () => useWindowDimensions().width <= 300;

/** Only decorates the words beside it: it goes. */
export const GIVES_WAY = {dataSet: {enlarged: 'goes'}} as object;
/** Stays one line, whose words break within it. */
export const STAYS = {dataSet: {enlarged: 'stays'}} as object;
/** A row's field, which gets a line of its own above the buttons. */
export const STANDS_ABOVE = {dataSet: {enlarged: 'above'}} as object;
/** A row's title, which gets a line of its own below the buttons. */
export const STANDS_BELOW = {dataSet: {enlarged: 'below'}} as object;
/** A row's words, which get a line of their own. */
export const TAKES_THE_LINE = {dataSet: {enlarged: 'line'}} as object;

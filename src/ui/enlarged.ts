import {useWindowDimensions} from 'react-native';

/**
 * For pages that somebody has enlarged to 150 % and more, as weak eyes need them. What is spread into a piece here
 * says what it does there; `kit.css` has the rules. Names and amounts always win over what decorates them.
 */

/** For what must be laid out in another way. */
export const useIsEnlarged = () => useWindowDimensions().width <= 300;

/** Only decorates the words beside it: it goes. */
export const GIVES_WAY = {dataSet: {enlarged: 'goes'}} as object;
/** A row whose pieces no longer fit side by side: they stand one below the other. */
export const WRAPS = {dataSet: {enlarged: 'wraps'}} as object;
/** The field of such a row, which gets a line of its own above the buttons. */
export const STANDS_ABOVE = {dataSet: {enlarged: 'above'}} as object;
/** Such a row's title, which gets a line of its own below the buttons. */
export const STANDS_BELOW = {dataSet: {enlarged: 'below'}} as object;
/** The words of such a row, which get a line of their own. */
export const TAKES_THE_LINE = {dataSet: {enlarged: 'line'}} as object;

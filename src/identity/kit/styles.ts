import {em, type} from '../../ui';

/** The least width and height of anything that can be tapped on the identity screens. */
export const MIN_TOUCH_SIZE = 48;

/** Small upper-case labels. */
export const eyebrow12 = {...type.eyebrow, fontSize: 12, lineHeight: 16, letterSpacing: em(0.08, 12)};

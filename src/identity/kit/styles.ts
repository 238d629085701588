import {em, type} from '../../ui';

/** The smallest side of anything on the identity screens that can be touched. */
export const TOUCH = 48;

/** Small upper-case labels. */
export const eyebrow12 = {...type.eyebrow, fontSize: 12, lineHeight: 16, letterSpacing: em(0.08, 12)};

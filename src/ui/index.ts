/** The one place from which screens take the theme and the kit. */
export {ActionButton} from './ActionButton';
export {BrandLockup} from './BrandLockup';
export {Button} from './Button';
export {EmptyState} from './EmptyState';
export {FailedState} from './FailedState';
export {ICON_NAMES, Icon, type IconName} from './Icon';
export {OnInkContext, useOnInk} from './OnInkContext';
export {Screen} from './Screen';
export {Sheet} from './Sheet';
export {Skeleton, SkeletonCard} from './Skeleton';
export {TabBarContext, useTabBarHidden} from './TabBarContext';
export {Eyebrow, Figure, Txt} from './Txt';
export {color, em, font, radius, size, space, type} from './theme';
export {useReducedMotion} from './useReducedMotion';

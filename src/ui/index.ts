/**
 * Screens import the theme and the kit only from here. They load only the components that they name, because
 * package.json beside this file declares that importing one has no side effects.
 */
export {InFrontContext} from '../platform/focus/InFrontContext';
export {ActionButton} from './ActionButton';
export {ActionHero} from './ActionHero';
export {BallotBoxIllustration} from './BallotBoxIllustration';
export {BottomSheet} from './BottomSheet';
export {BrandLockup} from './BrandLockup';
export {Button} from './Button';
export {Callout} from './Callout';
export {Card, CardHeader} from './Card';
export {Chip} from './Chip';
export {type Choice, ChoiceList, ChoicePills} from './ChoiceList';
export {CodeInput, codeIn, isCodeComplete} from './CodeInput';
export {Counterfoil} from './Counterfoil';
export {AutoRing} from './camera/AutoRing';
export {CameraLayout} from './camera/CameraLayout';
export {CameraTopBar} from './camera/CameraTopBar';
export {CardFrame} from './camera/CardFrame';
export {FaceOval} from './camera/FaceOval';
export {CARD_SHAPE, WHOLE_IN_VIEW} from './camera/guideGeometry';
export {LiveChip} from './camera/LiveChip';
export {SegmentSwitch} from './camera/SegmentSwitch';
export {StepSegments} from './camera/StepSegments';
export {DetailRow, KeyValue} from './DetailRow';
export {EmptyState} from './EmptyState';
export {ErrorLine, ErrorNote} from './ErrorLine';
export {
  ABOVE_WHEN_ENLARGED,
  BELOW_WHEN_ENLARGED,
  HIDDEN_WHEN_ENLARGED,
  OWN_LINE_WHEN_ENLARGED,
  useIsEnlarged,
} from './enlarged';
export {Facts} from './Facts';
export {FailedState} from './FailedState';
export {GroupCard, GroupRow, InfoRow} from './GroupCard';
export {GuardedSlot} from './GuardedSlot';
export {Guilloche} from './Guilloche';
export {ICON_NAMES, Icon, type IconName} from './Icon';
export {IconBadge} from './IconBadge';
export {IconButton} from './IconButton';
export {InkHero, StatTile} from './InkHero';
export {ListRow} from './ListRow';
export {LiveStatus} from './LiveStatus';
export {LongList, type LongListHandle} from './LongList';
export {initialsOf, Monogram} from './Monogram';
export {groupCardNumber} from './memberCard/cardTexts';
export {GoldQr} from './memberCard/GoldQr';
export {qrModulesPath} from './memberCard/goldPattern';
export {MemberCard} from './memberCard/MemberCard';
export {VerifiedSeal} from './memberCard/VerifiedSeal';
export {NeedCard} from './NeedCard';
export {OnInkContext, useOnInk} from './OnInkContext';
export {PageTitle} from './PageTitle';
export {Perforation, TearLine} from './Perforation';
export {Pill} from './Pill';
export {ProgressBar} from './ProgressBar';
export {ProgressRing} from './ProgressRing';
export {QrCode} from './QrCode';
export {readableWidth} from './readableWidth';
export {Screen} from './Screen';
export {SearchBox} from './SearchBox';
export {SectionHeader} from './SectionHeader';
export {Sheet} from './Sheet';
export {Skeleton, SkeletonCard} from './Skeleton';
export {Spoken} from './Spoken';
export {StateRow, useIsNarrow} from './StateRow';
export {StepChip} from './StepChip';
export {Stepper} from './Stepper';
export {TabBarHiddenContext, useTabBarHidden} from './TabBarHiddenContext';
export {FIELD_LOOK, TextField} from './TextField';
export {TextLink} from './TextLink';
export {TickRow} from './TickRow';
export {Tile, TileGrid} from './Tile';
export {Toggle, ToggleRow} from './Toggle';
export {TopBar} from './TopBar';
export {Eyebrow, Figure, Txt} from './Txt';
export {color, em, font, radius, size, space, type} from './theme';
export {TILE_GLYPHS, TILE_TONES} from './tileLooks';
export {useAnnounced} from './useAnnounced';
export {usePageFocus} from './usePageFocus';
export {useReducedMotion} from './useReducedMotion';
export {useIsLandscapePhone, useShortWideWindow, useShortWindow} from './useShortWindow';
export {useTopFirst} from './useTopFirst';
export {WhiteFooter} from './WhiteFooter';

import {type ButtonLook, PushButton, type PushButtonProps} from './PushButton';
import {color, size as sizes, type} from './theme';

const outlined = (borderColor: string, borderWidth = 1.5) => ({borderWidth, borderColor});
const danger = {background: color.white, border: outlined(color.signalDeep), label: color.signalDeep};

const LOOKS = {
  primary: {background: color.brand, label: color.ink},
  secondary: {background: color.white, border: outlined(color.ink), label: color.ink},
  ink: {background: color.ink, label: color.white},
  ghostOnInk: {border: outlined(color.onInkOutline), label: color.white},
  quiet: {background: color.white, border: outlined(color.outlineSoft, 1), label: color.ink},
  danger,
  destructive: danger,
  text: {label: color.ink},
} satisfies Record<string, ButtonLook>;

const SIZES = {
  s: {minHeight: sizes.buttonXS, sides: 14, label: {...type.buttonS, fontSize: 14.5}, icon: 17},
  m: {minHeight: sizes.buttonS, sides: 20, label: type.buttonS, icon: 17},
  l: {minHeight: sizes.button, sides: 20, label: type.button, icon: 18},
  text: {minHeight: sizes.touch, sides: 8, label: type.buttonS, icon: 17},
};

interface ButtonProps extends PushButtonProps {
  variant?: keyof typeof LOOKS;
  size?: 's' | 'm' | 'l';
  /** The button sits on an ink surface. */
  onInk?: boolean;
  /** Stretched across its parent; otherwise as wide as its content. */
  full?: boolean;
}

export function Button({
  variant = 'primary',
  size = 'l',
  onInk = false,
  full = true,
  ...button
}: ButtonProps) {
  const {minHeight, sides, label, icon} = SIZES[variant === 'text' ? 'text' : size];
  return (
    <PushButton
      {...button}
      look={button.disabled ? disabledLook(variant, onInk) : enabledLook(variant, onInk)}
      shape={{minHeight, paddingHorizontal: sides, gap: 8, alignSelf: full ? 'stretch' : 'flex-start'}}
      labelStyle={label}
      iconSize={icon}
      ripple={variant === 'text' ? undefined : color.ripple}
    />
  );
}

const enabledLook = (variant: keyof typeof LOOKS, onInk: boolean): ButtonLook =>
  variant === 'text' && onInk ? {label: color.white} : LOOKS[variant];

function disabledLook(variant: keyof typeof LOOKS, onInk: boolean): ButtonLook {
  if (variant === 'text') return {label: onInk ? color.onInk55 : color.ink3};
  return onInk
    ? {background: color.onInkTrack, label: color.onInk64}
    : {background: color.track, label: color.ink3};
}

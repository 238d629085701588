import {useWindowDimensions} from 'react-native';
import {type ButtonLook, PushButton, type PushButtonProps} from './PushButton';
import {color, size, type} from './theme';

const outlined = (borderColor: string) => ({borderWidth: 2, borderColor});

const LOOKS = {
  ink: {background: color.ink, label: color.white},
  green: {background: color.brand, label: color.ink},
  line: {background: color.white, border: outlined(color.ink), label: color.ink},
  danger: {background: color.white, border: outlined(color.signalDeep), label: color.signalDeep},
  lineOnGreen: {border: outlined(color.ink), label: color.ink},
  lineOnInk: {border: outlined(color.onInkOutline), label: color.white},
} satisfies Record<string, ButtonLook>;

const DISABLED = {background: color.fog2, label: color.ink3};

interface ActionButtonProps extends PushButtonProps {
  variant?: keyof typeof LOOKS;
  /** The minimum height; a label of two lines may need more. */
  height?: number;
}

/** On narrower phones, the longest labels fit on one line only with less padding. */
const NARROW = 375;

/** The large button of a screen's main call to action. */
export function ActionButton({variant = 'ink', height = size.buttonL, ...button}: ActionButtonProps) {
  const {width} = useWindowDimensions();
  return (
    <PushButton
      {...button}
      look={button.disabled ? DISABLED : LOOKS[variant]}
      shape={{minHeight: height, paddingHorizontal: width < NARROW ? 16 : 22, gap: 10}}
      labelStyle={type.buttonL}
      iconSize={22}
      ripple={color.rippleOnInk}
    />
  );
}

import {type StyleProp, View, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {Button, Callout, space, useAnnounced} from '../../ui';
import './texts';
import {InkNote} from './InkNote';

const NOTES = {
  down: 'kyc.ui.liveDown',
  refused: 'kyc.ui.liveRefused',
  slow: 'kyc.ui.liveSlow',
} as const;

interface ManualPhotoFallbackProps {
  /**
   * "down": the live check doesn't respond. "refused": it works, but never accepts the card. "slow": it hasn't led to a
   * photo of the face.
   */
  why?: keyof typeof NOTES;
  /** What to do before the photo, as a sentence without its full stop. */
  what: string;
  onCapture: () => void;
  onInk?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Lets the member take the photo herself when the live check doesn't lead to one. */
export function ManualPhotoFallback({
  why = 'down',
  what,
  onCapture,
  onInk = true,
  style,
}: ManualPhotoFallbackProps) {
  const {t} = useT();
  const note = t(NOTES[why], {what});
  useAnnounced(note);
  return (
    <View style={[{gap: space.m}, style]}>
      {onInk ? <InkNote tone="mint">{note}</InkNote> : <Callout>{note}</Callout>}
      <Button leadingIcon="camera" title={t('kyc.ui.takePhoto')} onInk={onInk} onPress={onCapture} />
    </View>
  );
}

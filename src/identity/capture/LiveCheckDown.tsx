import {type StyleProp, View, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {Button, Callout, space} from '../../ui';
import '../texts/capture';
import {InkNote} from './InkNote';

interface LiveCheckDownProps {
  /** "refused": the check works, and never likes what it sees. */
  why?: 'down' | 'refused';
  /** What to do before the photo, as a sentence without its full stop. */
  what: string;
  onCapture: () => void;
  onInk?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Offers a photo by hand while the live check doesn't lead to one. */
export function LiveCheckDown({why = 'down', what, onCapture, onInk = true, style}: LiveCheckDownProps) {
  const {t} = useT();
  const note = t(why === 'down' ? 'kyc.ui.liveDown' : 'kyc.ui.liveRefused', {what});
  return (
    <View style={[{gap: space.m}, style]}>
      {onInk ? <InkNote tone="mint">{note}</InkNote> : <Callout>{note}</Callout>}
      <Button leadingIcon="camera" title={t('kyc.ui.takePhoto')} onInk={onInk} onPress={onCapture} />
    </View>
  );
}

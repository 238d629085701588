import {View} from 'react-native';
import {useT} from '../../i18n';
import {Button, color, space, Txt} from '../../ui';
import '../texts/capture';

interface RetakePhotosProps {
  onStartOver: () => void;
  onInk?: boolean;
}

/** Offers new photos of both sides, and says whom to ask for help, when a member's card can't be read. */
export function RetakePhotos({onStartOver, onInk = true}: RetakePhotosProps) {
  const {t} = useT();
  return (
    <View style={{gap: space.m}}>
      <Txt variant="bodyS" color={onInk ? color.white : color.ink2}>
        {t('kyc.ui.takeAnew')}
      </Txt>
      <Button
        size="m"
        leadingIcon="camera"
        title={t('kyc.ui.takeAnewAction')}
        onInk={onInk}
        onPress={onStartOver}
      />
    </View>
  );
}

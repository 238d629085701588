import {View} from 'react-native';
import {useT} from '../../i18n';
import {Button, color, space, Txt} from '../../ui';
import '../texts/capture';

interface TakeAnewProps {
  onStartOver: () => void;
  onInk?: boolean;
}

/** The way on for a member whose card nobody can read: other photos, and whom to ask. */
export function TakeAnew({onStartOver, onInk = true}: TakeAnewProps) {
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

import {useEffect, useEffectEvent, useState} from 'react';
import {View} from 'react-native';
import {Button} from '../../src/ui';
import {cameraShowing} from '../specimens/cardCamera';
import {CARD_PHOTOS} from '../specimens/cardPhotos';
import {replaceCamera} from '../specimens/replaceCamera';
import {styles} from './styles';

/** Buttons that put a specimen card in front of the camera. */
export function CardPicker({onReady}: {onReady: () => void}) {
  const [card, setCard] = useState(Object.keys(CARD_PHOTOS)[0]!);
  const tellReady = useEffectEvent(onReady);
  useEffect(() => {
    const restoreCamera = replaceCamera(() => cameraShowing(CARD_PHOTOS[card]!));
    tellReady();
    return restoreCamera;
  }, [card]);
  return (
    <View style={styles.row}>
      {Object.keys(CARD_PHOTOS).map(name => (
        <Button
          key={name}
          size="s"
          full={false}
          variant={name === card ? 'primary' : 'quiet'}
          title={name.replaceAll('-', ' ')}
          onPress={() => setCard(name)}
        />
      ))}
    </View>
  );
}

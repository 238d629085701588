import {cleanup, render} from '@testing-library/react';
import {useRef} from 'react';
import {View} from 'react-native';
import {afterEach, expect, test} from 'vitest';
import {cameraShowing} from '../../../practice/specimens/cardCamera';
import {CARD_PHOTOS} from '../../../practice/specimens/cardPhotos';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import {Camera, type CameraHandle} from '../../platform/camera';
import {type MrzProbeHit, useMrzProbe} from './useMrzProbe';

let restoreCamera = () => {};
afterEach(() => {
  cleanup();
  restoreCamera();
});

function CardBeforeCamera({onRead}: {onRead: (hit: MrzProbeHit) => void}) {
  const cameraRef = useRef<CameraHandle>(null);
  useMrzProbe({cameraRef, active: true, onRead});
  return (
    <View style={{width: 400, height: 300}}>
      <Camera ref={cameraRef} side="back" />
    </View>
  );
}

test('a card held in front of the camera is read', async () => {
  restoreCamera = replaceCamera(() => cameraShowing(CARD_PHOTOS['back-hard-009']!));
  const {read} = await new Promise<MrzProbeHit>(resolve => render(<CardBeforeCamera onRead={resolve} />));
  expect(read).toMatchObject({
    success: true,
    full_name: 'LEKISHON QUEENTER AMINA',
    id_number: 'KA9254085',
    date_of_birth: '1978-08-23',
    date_of_expiry: '2031-03-11',
    gender: 'FEMALE',
  });
});

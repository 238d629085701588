import {StyleSheet, View} from 'react-native';
import {Path, Svg} from 'react-native-svg';
import {color, Icon, type IconName} from '../../ui';
import type {IdentityStepKey} from '../identitySteps';
import type {StepRow} from '../verification/summariseSteps';

const ICONS: Record<Exclude<IdentityStepKey, 'liveness'>, IconName> = {
  personal_info: 'user',
  document_capture: 'id-card',
  selfie_with_id: 'face-scan',
  biometric_attestation: 'fingerprint',
  review_submit: 'send',
};

/** A head that turns. */
const TURNING_HEAD =
  'M8.5 8a3.5 3.5 0 1 0 7 0a3.5 3.5 0 1 0-7 0M6.5 20a5.5 5.5 0 0 1 11 0M3.5 4.5a8 8 0 0 0 0 7M20.5 4.5a8 8 0 0 1 0 7';

const LOOKS = {
  done: {tile: color.tileGreen, glyph: color.brandDeep},
  next: {tile: color.ink, glyph: color.white},
  later: {tile: color.fog, glyph: color.ink3},
  warn: {tile: color.tileCoral, glyph: color.signalDeep},
};

function lookOf({done, state, needsRescan}: StepRow) {
  if (done) return LOOKS.done;
  if (state === 'next' || needsRescan) return LOOKS.next;
  if (state === 'notSent') return LOOKS.warn;
  return state === 'sending' ? LOOKS.done : LOOKS.later;
}

/** Shows a step's icon in the colours of its state. */
export function StepGlyph({row}: {row: StepRow}) {
  const {tile, glyph} = lookOf(row);
  const {key} = row.step;
  return (
    <View aria-hidden style={[styles.tile, {backgroundColor: tile}]}>
      {key === 'liveness' ? (
        <Svg width={24} height={24} viewBox="0 0 24 24">
          <Path d={TURNING_HEAD} fill="none" stroke={glyph} strokeWidth={2} strokeLinecap="round" />
        </Svg>
      ) : (
        <Icon name={ICONS[key]} size={24} color={glyph} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  tile: {width: 48, height: 48, borderRadius: 16, alignItems: 'center', justifyContent: 'center'},
});

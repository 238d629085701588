import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {fmtNum} from '../../i18n/numbers';
import {color, font, ProgressBar, space, Txt} from '../../ui';
import {ReservedSpace} from '../pieces/ReservedSpace';
import type {TurnoutFacts} from './facts';
import '../texts/elections';

interface TurnoutProps {
  turnout: TurnoutFacts;
  isOpen: boolean;
  onGreen?: boolean;
}

export function Turnout({turnout, isOpen, onGreen = false}: TurnoutProps) {
  const {t} = useT();
  const {percent, voted, eligible} = turnout;
  const pct = percent?.toFixed(1);
  const mutedColor = onGreen ? color.onBrandMuted : color.slate;
  return (
    <View style={styles.block}>
      <View style={styles.row}>
        <Txt variant="bodyS" color={mutedColor}>
          {t(isOpen ? 'elections.turnoutSoFarLead' : 'elections.turnoutLead')}
          <Txt variant="bodyS" style={styles.strong}>
            {pct ? `${pct}%` : '—'}
          </Txt>
        </Txt>
        {pct ? (
          <Txt variant="bodyS" color={mutedColor}>
            {t('elections.turnoutOf', {voted: fmtNum(voted), eligible: fmtNum(eligible)})}
          </Txt>
        ) : (
          <ReservedSpace>
            {t('elections.turnoutOf', {voted: fmtNum(1000), eligible: fmtNum(1000)})}
          </ReservedSpace>
        )}
      </View>
      <View aria-hidden={!pct}>
        <ProgressBar
          value={(percent ?? 0) / 100}
          color={onGreen ? color.ink : undefined}
          accessibilityLabel={pct && t('elections.turnoutA11y', {pct})}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  block: {gap: 6},
  row: {flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: space.m},
  strong: {fontFamily: font.bold},
});

import {Pressable, StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {color, Spoken, size, space, Txt} from '../../ui';
import type {OpenBallot} from './useBallot';
import '../texts/ballot';

/** Shows which race the voter is at. Each segment of the bar opens its race. */
export function RaceProgress({ballot: {races, raceIndex, isComplete, goToRace}}: {ballot: OpenBallot}) {
  const {t} = useT();
  const where = {n: raceIndex + 1, total: races.length};
  const stateOf = (index: number) => {
    if (index === raceIndex) return t('elections.ballot.segCurrent');
    return t(isComplete[index] ? 'elections.ballot.segChosen' : 'elections.ballot.segNotChosen');
  };
  return (
    <View>
      <Spoken label={t('elections.ballot.positionOf', where)}>
        <Txt variant="small" color={color.onInk86}>
          {t('elections.ballot.raceOf', where)}
        </Txt>
      </Spoken>
      <View style={styles.row}>
        {races.map(({id, title}, index) => (
          <Pressable
            key={id}
            accessibilityRole="button"
            accessibilityLabel={t('elections.ballot.segmentA11y', {
              title,
              n: index + 1,
              state: stateOf(index),
            })}
            aria-current={index === raceIndex ? 'step' : undefined}
            onPress={() => goToRace(index)}
            style={styles.touch}
          >
            <View
              style={[
                styles.part,
                isComplete[index] && {backgroundColor: color.brand},
                index === raceIndex && styles.current,
              ]}
            />
          </Pressable>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', gap: space.xs, marginBottom: -space.m},
  touch: {flex: 1, minHeight: size.touch - 8, justifyContent: 'center'},
  part: {height: 8, borderRadius: 4, backgroundColor: color.onInkTrack},
  current: {height: 12, borderRadius: 6, borderWidth: 2, borderColor: color.white},
});

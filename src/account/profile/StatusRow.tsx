import {StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {color, Icon, Pill, Spoken, space, type} from '../../ui';
import '../texts/profile';

export interface StatusRowProps {
  name: string;
  subtitle: string;
  /** Null while it's being checked. */
  state: string | null;
  done: boolean;
  isRejected?: boolean;
  last?: boolean;
}

/** Shows the state of one part of the member's identity, such as her face. */
export function StatusRow({name, subtitle, state, done, isRejected = false, last = false}: StatusRowProps) {
  const {t} = useT();
  const spokenState = state === null ? t('profile.checkingLower') : state.toLowerCase();
  return (
    <Spoken label={`${name}: ${spokenState}. ${subtitle}`} style={[styles.row, !last && styles.divider]}>
      <View
        style={[styles.mark, done ? styles.done : {borderColor: isRejected ? color.neg : color.accentGrey}]}
      >
        {done && <Icon name="check" size={16} strokeWidth={3} color={color.ink} />}
      </View>
      <View style={styles.words}>
        <View style={styles.texts}>
          <Text style={[type.rowTitle, {color: color.ink}]}>{name}</Text>
          <Text style={[type.rowSub, {color: color.slate}]}>{subtitle}</Text>
        </View>
        {state !== null && (
          <Pill label={state} tone={done ? 'ok' : isRejected ? 'warm' : 'grey'} style={styles.state} />
        )}
      </View>
    </Spoken>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m, paddingVertical: 14},
  divider: {borderBottomWidth: 1, borderBottomColor: color.divider},
  mark: {
    width: 28,
    height: 28,
    borderRadius: 14,
    borderWidth: 2,
    backgroundColor: color.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  done: {borderColor: color.brand, backgroundColor: color.brand},
  // On narrow phones the state wraps below the texts.
  words: {flex: 1, minWidth: 0, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.s},
  texts: {flex: 1, minWidth: 'min(150px, 100%)' as '0%', gap: 2},
  state: {alignSelf: 'center'},
});

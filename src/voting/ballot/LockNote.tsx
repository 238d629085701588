import {StyleSheet, View} from 'react-native';
import {color, font, Icon, space, Txt} from '../../ui';

/** Shows a promise of secrecy beside a lock, with its first words in bold. */
export const LockNote = ({lead, children}: {lead: string; children: string}) => (
  <View style={styles.row}>
    <Icon name="lock" size={20} color={color.brandDeep} />
    <Txt variant="bodyS" color={color.ink2} style={styles.text}>
      <Txt variant="bodyS" style={{fontFamily: font.bold}}>
        {lead}
      </Txt>
      {children}
    </Txt>
  </View>
);

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'flex-start', gap: space.s},
  text: {flex: 1},
});

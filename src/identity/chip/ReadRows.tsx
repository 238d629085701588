import {ActivityIndicator, StyleSheet, View} from 'react-native';
import {type TextKey, useT} from '../../i18n';
import {color, font, Icon, space, Txt} from '../../ui';
import {Spoken} from '../../ui/Spoken';
import '../texts/checks';
import '../texts/chip';

const ROWS = [
  'kyc.nfc.row.found',
  'kyc.nfc.row.opened',
  'kyc.nfc.row.data',
  'kyc.nfc.row.photo',
] as const satisfies TextKey[];

interface ReadRowsProps {
  /** How many rows are done. */
  done: number;
  /** True while the next row is in progress. */
  isBusy: boolean;
  /** True if the read has ended, and the chip hasn't released its photo. */
  gaveNoPhoto: boolean;
}

/** Shows which parts of the chip have been read. */
export function ReadRows({done, isBusy, gaveNoPhoto}: ReadRowsProps) {
  const {t} = useT();
  return (
    <View style={styles.rows}>
      {ROWS.map((row, index) => {
        const isMissing = gaveNoPhoto && row === 'kyc.nfc.row.photo';
        const isDone = index < done && !isMissing;
        const isNow = isBusy && index === done;
        const state = isDone ? 'kyc.state.done' : isNow ? 'kyc.nfc.inProgress' : 'kyc.nfc.waiting';
        return (
          <Spoken
            key={row}
            label={isMissing ? t('kyc.nfc.row.noPhoto') : `${t(row)}: ${t(state)}`}
            style={styles.row}
          >
            {isNow ? (
              <ActivityIndicator size={22} color={color.mint} />
            ) : (
              <View style={[styles.disc, isDone && styles.done]}>
                {isDone && <Icon name="check" size={13} strokeWidth={3.2} color={color.ink} />}
              </View>
            )}
            <Txt
              variant="bodyS"
              color={isDone || isNow ? color.white : color.onInk55}
              style={[styles.words, isNow && styles.now]}
            >
              {t(isMissing ? 'kyc.nfc.row.noPhoto' : isNow && index === 0 ? 'kyc.nfc.looking' : row)}
            </Txt>
          </Spoken>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: {alignSelf: 'stretch', gap: space.m},
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  disc: {
    width: 22,
    height: 22,
    borderRadius: 11,
    borderWidth: 2,
    borderColor: color.onInkBorder,
    alignItems: 'center',
    justifyContent: 'center',
  },
  done: {backgroundColor: color.brand, borderColor: color.brand},
  words: {flex: 1},
  now: {fontFamily: font.bold},
});

import {StyleSheet} from 'react-native';
import {color, radius, space} from '../../src/ui';

export const styles = StyleSheet.create({
  page: {width: '100%', maxWidth: 560, alignSelf: 'center', padding: space.gutter, gap: space.m},
  row: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
  preview: {aspectRatio: 4 / 3, borderRadius: radius.card, overflow: 'hidden', backgroundColor: color.camera},
  panel: {gap: space.s},
  face: {position: 'absolute', borderWidth: 2, borderColor: color.brand, borderRadius: radius.s},
});

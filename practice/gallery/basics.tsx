import {Text, View} from 'react-native';
import {color, Eyebrow, Figure, font, Guilloche, ICON_NAMES, Icon, Txt, type} from '../../src/ui';
import type {Section} from './Examples';

const styles = Object.keys(type) as (keyof typeof type)[];

export const basics: Section = {
  Icon: {
    all: onInk => (
      <View style={{flexDirection: 'row', flexWrap: 'wrap', gap: 14}}>
        {ICON_NAMES.map(name => (
          <Icon
            key={name}
            name={name}
            size={32}
            color={onInk ? color.white : undefined}
            accessibilityLabel={name}
          />
        ))}
      </View>
    ),
  },
  'Text styles': Object.fromEntries(
    styles.map(name => [
      name,
      (onInk: boolean) => (
        <Txt variant={name} color={onInk ? color.white : undefined}>
          Kura yako inahesabika 2027
        </Txt>
      ),
    ]),
  ),
  Faces: Object.fromEntries(
    Object.values(font).map(face => [
      face,
      (onInk: boolean) => (
        <Text style={{fontFamily: face, fontSize: 20, color: onInk ? color.white : color.ink}}>
          Kura yako inahesabika 2027
        </Text>
      ),
    ]),
  ),
  Eyebrow: {usual: onInk => <Eyebrow onInk={onInk}>Uchaguzi wa chama</Eyebrow>},
  Figure: {
    alone: onInk => (
      <Figure size="xl" onInk={onInk}>
        1,204
      </Figure>
    ),
    'with a caption': onInk => (
      <Figure size="m" onInk={onInk} caption="Waliopiga kura" accessibilityLabel="1,204 waliopiga kura">
        1,204
      </Figure>
    ),
  },
  Guilloche: {
    usual: () => (
      <View style={{height: 140, backgroundColor: color.ink, overflow: 'hidden'}}>
        <Guilloche />
      </View>
    ),
  },
};

import {useLayoutEffect, useRef, useState} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {useLangStore} from '../../src/i18n';
import {Button, color, OnInkContext, Txt} from '../../src/ui';
import {bars} from './bars';
import {basics} from './basics';
import {blocks} from './blocks';
import {buttons} from './buttons';
import {camera} from './camera';
import {cards} from './cards';
import type {Examples, Section} from './Examples';
import {enlargeText} from './enlargeText';
import {forms} from './forms';
import {heroes} from './heroes';
import {sheets} from './sheets';
import {updates} from './updates';

export const KIT: Section = {
  ...basics,
  ...buttons,
  ...bars,
  ...heroes,
  ...blocks,
  ...cards,
  ...camera,
  ...forms,
  ...sheets,
  ...updates,
};
const WIDTHS = [320, 360, 412, 800];
const query = new URLSearchParams(location.search);

/** Every component of the kit in each of its looks. The address may ask for ?show=Pill&width=360&ink&text=130. */
export function Gallery() {
  const [width, setWidth] = useState(Number(query.get('width')) || 360);
  const [onInk, setOnInk] = useState(query.has('ink'));
  const [text, setText] = useState(Number(query.get('text')) || 100);
  const {lang, setLang} = useLangStore();
  const shown = Object.entries(KIT).filter(([name]) => !query.has('show') || query.get('show') === name);
  return (
    <SafeAreaProvider style={{flex: 1}}>
      <View style={styles.controls}>
        {WIDTHS.map(choice => (
          <Choice
            key={choice}
            title={`${choice}`}
            chosen={choice === width}
            onPress={() => setWidth(choice)}
          />
        ))}
        <Choice title="Ink" chosen={onInk} onPress={() => setOnInk(!onInk)} />
        <Choice title="Text 130 %" chosen={text > 100} onPress={() => setText(text > 100 ? 100 : 130)} />
        <Choice
          title="Kiswahili"
          chosen={lang === 'sw'}
          onPress={() => setLang(lang === 'sw' ? 'en' : 'sw')}
        />
      </View>
      <ScrollView>
        <View style={[styles.ground, {width, backgroundColor: onInk ? color.ink : color.fog}]}>
          {shown.map(([name, examples]) => (
            // The text size is in the key, since `enlargeText` must start from the original sizes.
            <KitPiece key={`${name} ${text}`} name={name} examples={examples} onInk={onInk} text={text} />
          ))}
        </View>
      </ScrollView>
    </SafeAreaProvider>
  );
}

function Choice({title, chosen, onPress}: {title: string; chosen: boolean; onPress: () => void}) {
  return <Button size="s" full={false} variant={chosen ? 'ink' : 'quiet'} title={title} onPress={onPress} />;
}

interface KitPieceProps {
  name: string;
  examples: Examples;
  onInk: boolean;
  /** The size of letters in per cent. */
  text?: number;
}

export function KitPiece({name, examples, onInk, text = 100}: KitPieceProps) {
  const root = useRef<View>(null);
  useLayoutEffect(() => {
    if (text > 100) enlargeText(root.current as unknown as HTMLElement, text / 100);
  }, [text]);
  return (
    <View ref={root} testID={name} style={{gap: 12}}>
      <Txt accessibilityRole="header" variant="section" color={onInk ? color.white : undefined}>
        {name}
      </Txt>
      {Object.entries(examples).map(([caption, draw]) => {
        const piece = draw(onInk);
        if (!piece) return null;
        return (
          <View key={caption} style={{gap: 4}}>
            <Txt variant="caption" color={onInk ? color.onInk74 : color.ink3}>
              {caption}
            </Txt>
            <OnInkContext value={onInk}>{piece}</OnInkContext>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  controls: {flexDirection: 'row', flexWrap: 'wrap', gap: 8, padding: 8, backgroundColor: color.white},
  ground: {alignSelf: 'center', padding: 16, gap: 32},
});

import {type ComponentProps, useState} from 'react';
import {ActionButton, BottomSheet, Button, TextField, Txt} from '../../src/ui';
import type {Section} from './Examples';

const LINES = Array.from({length: 20}, (_, line) => `${line + 1}. Kura yako inahesabika 2027`);

function SheetWithOpener({
  opener,
  ...sheet
}: {opener: string} & Omit<ComponentProps<typeof BottomSheet>, 'visible' | 'onClose'>) {
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  return (
    <>
      <Button size="s" variant="quiet" full={false} title={opener} onPress={() => setIsOpen(true)} />
      <BottomSheet
        {...sheet}
        visible={isOpen}
        onClose={close}
        footer={<ActionButton title="Funga na uendelee" onPress={close} />}
      />
    </>
  );
}

export const sheets: Section = {
  BottomSheet: {
    short: () => (
      <SheetWithOpener opener="Fungua taarifa" title="Ili isomeke vizuri" tone="fog">
        <Txt>Weka kitambulisho kwenye sehemu tambarare na yenye mwanga.</Txt>
      </SheetWithOpener>
    ),
    'a form, which a tap beside doesn’t close': () => (
      <SheetWithOpener opener="Fungua fomu" title="Badilisha nenosiri" closedBy="button">
        {['Nenosiri la sasa', 'Nenosiri jipya', 'Thibitisha nenosiri jipya'].map(label => (
          <TextField key={label} secure label={label} />
        ))}
      </SheetWithOpener>
    ),
    'longer than the screen, with a way back': () => (
      <SheetWithOpener
        opener="Fungua orodha"
        kicker="Mombasa"
        title="Chagua eneo bunge lako"
        onBack={() => {}}
      >
        {LINES.map(line => (
          <Txt key={line}>{line}</Txt>
        ))}
      </SheetWithOpener>
    ),
  },
};

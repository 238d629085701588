import {type ReactNode, useState} from 'react';
import {ScrollView} from 'react-native';
import {
  ChoiceList,
  ChoicePills,
  CodeInput,
  ErrorLine,
  ErrorNote,
  Facts,
  GroupCard,
  GroupRow,
  InfoRow,
  LongList,
  Monogram,
  Pill,
  SearchBox,
  TextField,
  TickRow,
  ToggleRow,
} from '../../src/ui';
import type {Section} from './Examples';

const doNothing = () => {};
const PARTIES = ['Umoja wa Wakulima', 'Chama cha Maendeleo ya Wananchi wa Pwani', 'Jumuiya'];
const MEMBERS = Array.from({length: 3000}, (_, place) => `Mwanachama ${place + 1}`);
const LONG = 'Nakubali chama changu kitunze jina, nambari ya simu na picha ya kitambulisho changu';

/** Keeps an example's value, so that it can be changed in the gallery. */
function WithState<Value>({
  initial,
  draw,
}: {
  initial: Value;
  draw: (value: Value, set: (value: Value) => void) => ReactNode;
}) {
  const [value, setValue] = useState(initial);
  return draw(value, setValue);
}

export const forms: Section = {
  TextField: {
    usual: onInk => !onInk && <TextField label="Jina kamili" placeholder="Amina Wekesa" />,
    'hint, number': onInk =>
      !onInk && <TextField mono label="Nambari ya simu" value="0700 000 001" hint="Ya Safaricom" />,
    error: onInk =>
      !onInk && (
        <TextField label="Barua pepe" value="amina" error="Weka barua pepe sahihi" hint="Haionekani" />
      ),
    secure: onInk => !onInk && <TextField secure label="Nenosiri" value="siri yangu" />,
    'counted near its end': onInk =>
      !onInk && <TextField label="Kichwa" value="Siwezi kupiga kura" max={20} />,
    'several lines': onInk => !onInk && <TextField multiline label="Tuambie kilichotokea" />,
  },
  SearchBox: {
    empty: () => <SearchBox value="" onChange={doNothing} placeholder="Tafuta kwa jina" />,
    searching: () => <SearchBox busy value="Mombasa" onChange={doNothing} placeholder="Tafuta jimbo" />,
  },
  CodeInput: {
    empty: () => <CodeInput autoFocus={false} value="" onChange={doNothing} onSubmit={doNothing} />,
    wrong: () => (
      <CodeInput autoFocus={false} isWrong value="482913" onChange={doNothing} onSubmit={doNothing} />
    ),
  },
  ErrorLine: {
    line: onInk => !onInk && <ErrorLine text="Imeshindwa kutuma. Jaribu tena." />,
    note: () => <ErrorNote>Imeshindwa kutuma. Angalia mtandao wako kisha ujaribu tena.</ErrorNote>,
  },
  TickRow: {
    short: () => (
      <WithState<boolean>
        initial
        draw={(on, set) => <TickRow label="Nina miaka 18 au zaidi" ticked={on} onChange={set} />}
      />
    ),
    'all that it can hold': () => (
      <WithState
        initial={false}
        draw={(on, set) => (
          <TickRow
            icon="id-card"
            label={LONG}
            line="Bila hii huwezi kupiga kura kwenye simu."
            tag={<Pill tone="amber" label="Inahitajika" />}
            ticked={on}
            onChange={set}
          />
        )}
      />
    ),
    disabled: () => <TickRow disabled ticked label="Nimesoma masharti" onChange={doNothing} />,
  },
  ToggleRow: {
    'on, off, locked': () => (
      <GroupCard>
        <WithState<boolean>
          initial
          draw={(on, set) => (
            <ToggleRow
              icon="bell"
              tone="green"
              title="Kura mpya"
              line="Kura inapofunguliwa"
              on={on}
              onChange={set}
            />
          )}
        />
        <WithState
          initial={false}
          draw={(on, set) => (
            <ToggleRow
              icon="message"
              tone="coral"
              title="Ujumbe"
              line="Kutoka kwa chama"
              on={on}
              onChange={set}
            />
          )}
        />
        <ToggleRow icon="phone" tone="amber" title="SMS" line="Bado haipatikani" on={false} />
      </GroupCard>
    ),
  },
  ChoiceList: {
    short: () => (
      <WithState<string | null>
        initial={null}
        draw={(value, set) => (
          <ChoiceList
            label="Aina ya tatizo"
            choices={['Kura', 'Utambulisho', 'Malipo'].map(word => ({value: word, label: word}))}
            value={value}
            onChange={set}
          />
        )}
      />
    ),
    'with pictures and a second line': () => (
      <WithState<string | null>
        initial={PARTIES[1]!}
        draw={(value, set) => (
          <ChoiceList
            label="Chama"
            choices={PARTIES.map(name => ({
              value: name,
              label: name,
              line: 'Chama cha siasa',
              leading: <Monogram name={name} size={40} />,
            }))}
            value={value}
            onChange={set}
          />
        )}
      />
    ),
  },
  ChoicePills: Object.fromEntries(
    [false, true].map(compact => [
      compact ? 'compact' : 'sharing the row',
      (onInk: boolean) => (
        <WithState
          initial="Mwanamke"
          draw={(value, set) => (
            <ChoicePills
              label="Jinsia"
              onInk={onInk}
              compact={compact}
              choices={['Mwanamke', 'Mwanamume'].map(word => ({value: word, label: word}))}
              value={value}
              onChange={set}
            />
          )}
        />
      ),
    ]),
  ),
  GroupCard: {
    rows: () => (
      <GroupCard>
        <GroupRow
          icon="lock"
          tone="green"
          title="Badilisha PIN"
          subtitle="Nambari 4 hadi 6"
          onPress={doNothing}
        />
        <GroupRow icon="phone" tone="grey" title="Simu hii" value="Samsung SM-A515F" />
        <InfoRow
          icon="trash"
          tone="coral"
          title="Kinachofutwa"
          line="Picha zako, uso wako na alama za vidole, siku 30 baada ya kuomba."
        />
      </GroupCard>
    ),
  },
  Facts: {
    usual: () => (
      <Facts
        rows={[
          {label: 'Kata', value: 'Kongowea'},
          {label: 'Nambari ya mwanachama', value: 'UW-0012-9931', mono: true},
          {label: 'Haijulikani', value: null},
        ]}
      />
    ),
  },
  LongList: {
    'thousands of rows': () => (
      <ScrollView style={{height: 260}}>
        <LongList
          accessibilityLabel="Wanachama"
          rows={MEMBERS}
          keyOf={name => name}
          draw={name => <GroupRow card icon="user" tone="green" title={name} onPress={doNothing} />}
        />
      </ScrollView>
    ),
  },
};

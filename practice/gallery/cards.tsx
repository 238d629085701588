import {View} from 'react-native';
import {
  Button,
  Card,
  CardHeader,
  Chip,
  Counterfoil,
  color,
  IconBadge,
  IconButton,
  InkHero,
  ListRow,
  MemberCard,
  Monogram,
  NeedCard,
  Perforation,
  StateRow,
  StatTile,
  TearLine,
  TILE_GLYPHS,
  TILE_TONES,
  Tile,
  TileGrid,
  Txt,
} from '../../src/ui';
import type {Section} from './Examples';

const doNothing = () => {};
const LONG = 'Uchaguzi wa viongozi wa tawi la Nairobi Magharibi';
const BODY = 'Bodi ya uchaguzi imefungua kura hadi saa kumi na mbili jioni. Kura yako ni siri.';
const chipTones = [
  'outline',
  'ok',
  'warm',
  'grey',
  'sample',
  'brand',
  'signal',
  'ink',
  'neg',
  'soft',
] as const;
const cardTones = ['plain', 'strong', 'needs', 'mint', 'ink'] as const;
const needTones = ['urgent', 'unread', 'action', 'info'] as const;
const glyphs = Object.keys(TILE_GLYPHS) as (keyof typeof TILE_GLYPHS)[];
const tones = Object.keys(TILE_TONES) as (keyof typeof TILE_TONES)[];
const row = {flexDirection: 'row', flexWrap: 'wrap', gap: 8} as const;

const member = {
  orgName: 'Chama cha Wakulima na Wafanyakazi wa Kenya',
  holderName: 'Wanjiru Achieng Kiplagat-Mwangi',
  memberNo: 'QM00482715',
  constituency: 'Dagoretti Kusini',
  ward: 'Waithaka',
  since: '07/19',
};

export const cards: Section = {
  MemberCard: {
    verified: () => <MemberCard {...member} voterNo="KE12345678" verified onPress={doNothing} />,
    'not verified, without an accent': () => <MemberCard {...member} accent={null} />,
    'little known': () => <MemberCard holderName="Amina Hassan" />,
  },
  Chip: {
    tones: onInk => (
      <View style={row}>
        {chipTones.map(tone =>
          onInk && tone === 'sample' ? null : <Chip key={tone} tone={tone} label={tone} />,
        )}
        {onInk && <Chip tone="mint" label="mint" />}
        {onInk && <Chip tone="onInk" label="onInk" />}
      </View>
    ),
    'with icon and dot': () => <Chip tone="ok" icon="check" dot={color.brand} label="Imethibitishwa" />,
    long: () => <Chip label="Inasubiri uamuzi wa bodi ya uchaguzi ya chama katika kaunti" />,
  },
  Card: {
    ...Object.fromEntries(
      cardTones.map(tone => [
        tone,
        () => (
          <Card tone={tone}>
            <CardHeader
              title={LONG}
              note="Leo"
              link={{label: 'Fungua', onPress: doNothing}}
              onInk={tone === 'ink'}
            />
          </Card>
        ),
      ]),
    ),
    inkSoft: onInk =>
      onInk && (
        <Card tone="inkSoft">
          <CardHeader title={LONG} onInk right={<IconButton icon="help" accessibilityLabel="Msaada" />} />
        </Card>
      ),
    'a button': () => (
      <Card onPress={doNothing}>
        <Txt>{BODY}</Txt>
      </Card>
    ),
  },
  Counterfoil: {
    'with a stub': onInk => (
      <Counterfoil backdrop={onInk ? color.ink : color.fog} stub={<Txt variant="code">QM 4F7K 92XA</Txt>}>
        <Txt>{BODY}</Txt>
      </Counterfoil>
    ),
  },
  Perforation: {
    row: onInk => <Perforation background={color.brand} hole={onInk ? 'ink' : 'fog'} notches />,
    top: onInk => <Perforation background={color.brand} hole={onInk ? 'ink' : 'fog'} edge="top" />,
  },
  TearLine: {usual: onInk => <TearLine backdrop={onInk ? color.ink : color.fog} />},
  Monogram: {
    usual: () => (
      <View style={row}>
        <Monogram name="Chama cha Wakulima" />
        <Monogram name="Wanjiru Kiplagat" shape="round" />
        <Monogram name="QM" size={56} ring={color.brand} accessibilityLabel="Quillmere" />
        <Monogram name="ab" size={20} shape="round" />
      </View>
    ),
  },
  IconBadge: {
    glyphs: () => (
      <View style={row}>
        {glyphs.map(glyph => (
          <IconBadge key={glyph} glyph={glyph} />
        ))}
      </View>
    ),
    tones: () => (
      <View style={row}>
        {tones.map(tone => (
          <IconBadge key={tone} tone={tone} icon="bell" />
        ))}
      </View>
    ),
    sizes: () => (
      <View style={row}>
        <IconBadge glyph="give" size={96} />
        <IconBadge glyph="give" size={32} />
      </View>
    ),
  },
  Tile: {
    'in a grid': () => (
      <TileGrid>
        <Tile label="Chaguzi" glyph="elections" badge={3} onPress={doNothing} />
        <Tile label="Ujumbe" glyph="messages" badge={120} onPress={doNothing} />
        <Tile label="Utambulisho" glyph="identity" dot onPress={doNothing} />
        <Tile label="Mawakala wa vituo" icon="monitor" tone="ink" onPress={doNothing} />
      </TileGrid>
    ),
  },
  InkHero: {
    full: onInk => (
      <InkHero
        eyebrow="Kura ziko wazi"
        live
        title={LONG}
        tag={<Chip tone="mint" label="Tawi" />}
        body={BODY}
        actions={<Button size="m" title="Piga kura" onPress={doNothing} />}
        stub={<Txt color={color.white}>Nafasi 3 · Wagombea 11</Txt>}
        backdrop={onInk ? 'ink' : 'fog'}
        background={onInk ? color.inkRaised : undefined}
      >
        <View style={{flexDirection: 'row', gap: 8}}>
          <StatTile label="Waliojitokeza" value="42%" />
          <StatTile label="Kura" value={1204} />
        </View>
      </InkHero>
    ),
    'torn edge': onInk => (
      <InkHero title="Matokeo" titleStyle="text" perforated backdrop={onInk ? 'ink' : 'fog'} />
    ),
  },
  ListRow: {
    usual: onInk =>
      !onInk && (
        <ListRow icon="receipt" title="Risiti za kura" subtitle={BODY} value="3" onPress={doNothing} />
      ),
    'with an eyebrow': onInk =>
      !onInk && (
        <ListRow icon="lock" iconTile="ink" eyebrow="Usalama" title="Badilisha PIN" onPress={doNothing} />
      ),
    code: onInk => !onInk && <ListRow mono title="QM 4F7K 92XA" subtitle="Mwenyekiti wa tawi" />,
    large: () => <ListRow size="large" glyph="elections" title={LONG} subtitle={BODY} onPress={doNothing} />,
    'large, with a value': () => (
      <ListRow size="large" icon="bell" tone="coral" title="Arifa" value="Zimewashwa" onPress={doNothing} />
    ),
    disabled: () => <ListRow size="large" icon="nfc" title="Soma chipu" disabled onPress={doNothing} />,
  },
  StateRow: {
    usual: () => (
      <StateRow state={{label: 'Imepokelewa', tone: 'ok'}} icon="send" title={LONG} subtitle={BODY} />
    ),
  },
  NeedCard: Object.fromEntries(
    needTones.map(tone => [
      tone,
      () => (
        <NeedCard
          tone={tone}
          icon="bell"
          eyebrow="Inahitaji hatua"
          title={LONG}
          body={BODY}
          onPress={doNothing}
        />
      ),
    ]),
  ),
};

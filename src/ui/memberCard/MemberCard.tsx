import type {ReactNode} from 'react';
import {
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import {type Translate, useT} from '../../i18n';
import {useIsEnlarged} from '../enlarged';
import {initialsOf} from '../Monogram';
import {Tappable} from '../Tappable';
import {color, font, radius, type} from '../theme';
import {CARD_SIZE, CardArtwork} from './CardArtwork';
import {groupCardNumber} from './cardTexts';
import {GoldQr} from './GoldQr';
import {VerifiedSeal} from './VerifiedSeal';

interface MemberCardProps {
  orgName?: string | null;
  /** The organisation's logo. Without it, the card shows the organisation's initials. */
  orgMark?: ReactNode;
  holderName?: string | null;
  memberNo?: string | null;
  voterNo?: string | null;
  constituency?: string | null;
  ward?: string | null;
  /** Month and year, such as 07/19. */
  since?: string | null;
  verified?: boolean;
  /** Decides the gold pattern. By default it is the member number; null leaves the gold plate out. */
  qrSeed?: string | null;
  accent?: string | null;
  onPress?: () => void;
  accessibilityHint?: string;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

/** The member's membership card. */
export function MemberCard(card: MemberCardProps) {
  const {t} = useT();
  const {orgName, orgMark, holderName, verified = false, accent = color.orgAccent} = card;
  return (
    <Tappable
      accessibilityLabel={spokenCard(card, t)}
      accessibilityHint={card.accessibilityHint}
      onPress={card.onPress}
      pressedOpacity={0.94}
      testID={card.testID}
      style={[styles.card, useIsEnlarged() && styles.usualSize, card.style]}
    >
      <View style={styles.background}>
        <CardArtwork accent={accent} />
      </View>
      {verified && (
        <View style={styles.seal}>
          <VerifiedSeal accent={accent || undefined} />
        </View>
      )}
      <View style={styles.content}>
        <View style={styles.head}>
          {orgMark ?? (
            <View style={styles.mark}>
              <Text style={styles.initials}>{initialsOf(orgName ?? '')}</Text>
            </View>
          )}
          <View style={styles.shrink}>
            {orgName ? (
              <Text
                numberOfLines={2}
                adjustsFontSizeToFit
                minimumFontScale={MIN_LABEL_SCALE}
                style={styles.orgName}
              >
                {orgName}
              </Text>
            ) : null}
            <Text
              numberOfLines={1}
              adjustsFontSizeToFit
              minimumFontScale={MIN_LABEL_SCALE}
              style={styles.cardName}
            >
              {t('nav.kit.memberCard')}
            </Text>
          </View>
        </View>
        <Numbers {...card} />
        <View style={styles.bottom}>
          {holderName ? (
            <Labelled
              label={t('nav.kit.cardHolder')}
              value={holderName}
              style={styles.holder}
              minScale={0.8}
              lettersPerLine={24}
            />
          ) : null}
          <Details {...card} />
        </View>
      </View>
    </Tappable>
  );
}

/** How far texts may shrink to fit, as a fraction of their size: a small number is better than a cut one. */
const MIN_NUMBER_SCALE = 0.6;
const MIN_LABEL_SCALE = 0.8;
/** In a window narrower than this, the gold plate is smaller, which leaves the numbers more space. */
const NARROW = 340;

function Numbers({memberNo, voterNo, qrSeed, verified}: MemberCardProps) {
  const {t} = useT();
  const {width} = useWindowDimensions();
  const seed = qrSeed === undefined ? memberNo : qrSeed;
  if (!seed && !memberNo && !voterNo) return null;
  return (
    <View style={[styles.numbers, verified && styles.besideSeal]}>
      {seed ? <GoldQr seed={seed} size={width < NARROW ? 52 : 76} /> : null}
      <View style={[styles.shrink, {gap: 6}]}>
        {memberNo ? (
          <Labelled
            label={t('nav.kit.memberNo')}
            value={groupCardNumber(memberNo)}
            style={type.cardNumber}
            minScale={MIN_NUMBER_SCALE}
            lettersPerLine={16}
          />
        ) : null}
        {voterNo ? (
          <Labelled
            label={t('nav.kit.voterNo')}
            value={groupCardNumber(voterNo)}
            style={styles.voterNo}
            minScale={MIN_NUMBER_SCALE}
            lettersPerLine={16}
          />
        ) : null}
      </View>
    </View>
  );
}

interface LabelledProps {
  label: string;
  value: string;
  style: TextStyle;
  /** How small the value may become, as a fraction of its size, to fit its line. */
  minScale: number;
  /** A value with more letters than this may take a second line. */
  lettersPerLine: number;
}

function Labelled({label, value, style, minScale, lettersPerLine}: LabelledProps) {
  return (
    <View>
      <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={MIN_LABEL_SCALE} style={styles.label}>
        {label}
      </Text>
      <Text
        numberOfLines={value.length > lettersPerLine ? 2 : 1}
        adjustsFontSizeToFit
        minimumFontScale={minScale}
        style={[style, styles.ink]}
      >
        {value}
      </Text>
    </View>
  );
}

function Details({constituency, ward, since}: MemberCardProps) {
  const {t} = useT();
  const details = [
    {label: t('nav.kit.constituency'), value: constituency, share: 1.25, style: type.cardValue},
    {label: t('nav.kit.ward'), value: ward, share: 1.1, style: type.cardValue},
    {label: t('nav.kit.since'), value: since, share: 0.6, style: styles.since},
  ].filter(detail => detail.value);
  if (!details.length) return null;
  return (
    <View style={styles.details}>
      {details.map(({label, value, share, style}) => (
        <View key={label} style={{flex: share, minWidth: 0}}>
          <Text numberOfLines={1} style={styles.detailLabel}>
            {label}
          </Text>
          <Text numberOfLines={2} adjustsFontSizeToFit minimumFontScale={0.7} style={[style, styles.ink]}>
            {/* A ward's name such as Uthiru/Ruthimitu may break after the slash. */}
            {value?.replaceAll('/', '/\u200b')}
          </Text>
        </View>
      ))}
    </View>
  );
}

/** Returns the card as one text for screen readers. */
function spokenCard(card: MemberCardProps, t: Translate) {
  const {orgName, holderName, memberNo, voterNo, constituency, ward, since, verified} = card;
  const place = [ward && t('nav.kit.wardOf', {ward}), constituency].filter(Boolean).join(', ');
  return [
    t('nav.kit.memberCard'),
    orgName,
    holderName,
    memberNo && t('nav.kit.memberNumber', {n: memberNo}),
    voterNo && t('nav.kit.voterNumber', {n: voterNo}),
    place,
    since && t('nav.kit.memberSince', {since}),
    verified && t('nav.kit.identityVerified'),
  ]
    .filter(Boolean)
    .join('. ');
}

const label = {...type.cardLabel, color: color.cardLabel};

const styles = StyleSheet.create({
  // On an enlarged page the card isn't enlarged, because it has no room for larger letters. A press shows it on the
  // whole screen.
  usualSize: {zoom: 0.5} as object,
  card: {
    // On a tablet the card stays this small, because its texts don't grow with it.
    width: '100%',
    maxWidth: 420,
    borderRadius: radius.card,
    backgroundColor: color.brand,
    boxShadow: `0 14px 14px ${color.cardShadow}`,
  },
  background: {position: 'absolute', inset: 0, borderRadius: radius.card, overflow: 'hidden'},
  seal: {position: 'absolute', top: '31.4%', right: '6.1%'},
  content: {
    flexGrow: 1,
    aspectRatio: CARD_SIZE.width / CARD_SIZE.height,
    // Lets the card grow if its texts need more height. This is set here because in Firefox the button around it
    // wouldn't grow.
    minHeight: 'auto',
    justifyContent: 'space-between',
    gap: 4,
    paddingTop: 16,
    paddingLeft: 18,
    paddingRight: 20,
    paddingBottom: 12,
  },
  shrink: {flex: 1, minWidth: 0},
  ink: {color: color.ink},
  head: {flexDirection: 'row', alignItems: 'center', gap: 10, paddingRight: 70},
  mark: {
    width: 36,
    height: 36,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.ink,
  },
  initials: {fontFamily: font.extrabold, fontSize: 15, lineHeight: 18, color: color.white},
  orgName: {fontFamily: font.extrabold, fontSize: 15.5, lineHeight: 19, color: color.ink},
  cardName: {...type.cardLabel, fontSize: 11, color: color.cardLabel},
  numbers: {flexDirection: 'row', alignItems: 'center', gap: 12},
  besideSeal: {paddingRight: 66},
  label,
  voterNo: {...type.cardNumber, fontSize: 15.5, lineHeight: 19},
  bottom: {gap: 5},
  holder: {
    fontFamily: font.extrabold,
    fontSize: 16.5,
    lineHeight: 20,
    letterSpacing: 0.66,
    textTransform: 'uppercase',
  },
  details: {flexDirection: 'row', gap: 8},
  detailLabel: {...label, fontSize: 10, letterSpacing: 1.2},
  since: {
    ...type.cardNumber,
    fontFamily: font.monoSemibold,
    fontSize: 13.5,
    lineHeight: 17,
    letterSpacing: 0,
  },
});

import {type ComponentProps, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {type TextKey, type Translate, useT} from '../../../i18n';
import {localDate, localGender, type PlaceChoice, PlaceFields} from '../../../identity';
import {
  Button,
  Callout,
  Card,
  color,
  font,
  Monogram,
  radius,
  SectionHeader,
  space,
  TextField,
  Txt,
  type,
} from '../../../ui';
import '../../texts/cardDetails';
import '../../../identity/texts/places';
import {isBirthDateRead} from '../ageRule';
import {CHECK_DIGIT_KEYS, type FieldOrigin, FRONT_KEYS} from '../cardRead/IdForm';
import type {IdCard} from '../cardRead/useIdCard';
import {isCardComplete} from '../memberRegistration';
import {type PublicOrganization, typeWords} from '../organisation/PublicOrganization';
import {CardThumbs} from '../scan/CardThumbs';
import type {NewMember} from '../useNewMember';
import {BirthDateMissing} from './BirthDateMissing';
import {CardSummary} from './CardSummary';
import {LockedRow} from './LockedRow';
import {Under18Notice} from './Under18Notice';
import '../../texts/registration';

export const SectionLabel = ({title}: {title: string}) => (
  <SectionHeader variant="title" title={title} style={{marginBottom: -space.xs}} />
);

export const detailsView = (member: NewMember, t: Translate) => ({
  title: t('auth.reg.s3Title'),
  body: t(member.card.readSource === 'device' ? 'auth.reg.s3BodyPhone' : 'auth.reg.s3BodyServer'),
  content: <DetailsStep {...member} />,
  continueText: t('common.continue'),
  canContinue: isCardComplete(member.card.fields) && !member.isUnder18,
});

/** Shows what was read from the card, and asks for the rest. */
function DetailsStep({organization, card, scan, isUnder18, votingPlace, setVotingPlace, rescan}: NewMember) {
  const {t} = useT();
  const {fields, cardReader} = card;
  const setPlaces = ({county, constituency, ward}: PlaceChoice, isElsewhere = false) => {
    if (county !== fields.county) {
      if (isElsewhere) cardReader.moveToCounty(county);
      else cardReader.setFrontField('county', county);
    }
    setVotingPlace({constituency, ward});
  };
  return (
    <>
      {isUnder18 && <Under18Notice />}
      {!isBirthDateRead(fields.dateOfBirth) && <BirthDateMissing onRescan={rescan} />}
      {organization && <ChosenOrganization organization={organization} />}
      <CardSummary card={card} />
      <Callout>
        <Text style={[type.bodyS, {color: color.ink}]}>
          <Text style={{fontFamily: font.bold}}>{t('auth.reg.lockedLead')}</Text>
          {t('auth.reg.lockedBody')}
          {fields.mrzValid && t('auth.reg.lockedDigits')}
        </Text>
      </Callout>

      <SectionLabel title={t('auth.reg.personalInfo')} />
      <PersonalDetails card={card} />

      <SectionLabel title={t('auth.reg.whereYouVote')} />
      <PlaceFields
        value={{county: fields.county, ...votingPlace}}
        onChange={setPlaces}
        onRespell={setPlaces}
      />

      <SectionLabel title={t('auth.reg.locationOnCard')} />
      <PlacesOnCard card={card} />

      <SectionLabel title={t('auth.reg.capturedStep2')} />
      <CardThumbs photos={scan.photos} />
      <Button variant="secondary" leadingIcon="refresh" title={t('auth.rescan')} onPress={rescan} />
      <StillToCome />
    </>
  );
}

function ChosenOrganization({organization: {name, type: kind}}: {organization: PublicOrganization}) {
  const {t} = useT();
  return (
    <Card style={styles.organization}>
      <Monogram name={name} size={40} />
      <View style={styles.fill}>
        <Txt variant="small" color={color.ink3}>
          {t('auth.reg.registeringWith')}
        </Txt>
        <Txt variant="strong">{name}</Txt>
        <Txt variant="small" color={color.ink3}>
          {t('auth.reg.chosenStep1', {type: typeWords(kind, t)})}
        </Txt>
      </View>
    </Card>
  );
}

interface FieldFromCardProps extends ComponentProps<typeof TextField> {
  value: string;
  onChangeText: (text: string) => void;
}

/**
 * A field that may be filled while the member reads the page, because the server is still reading her card. While the
 * field has the focus, it changes only as she types: otherwise, the text would be a mix of both.
 */
function FieldFromCard({value, onChangeText, ...field}: FieldFromCardProps) {
  const [edited, setEdited] = useState<string | null>(null);
  return (
    <TextField
      {...field}
      value={edited ?? value}
      onFocus={() => setEdited(value)}
      onBlur={() => setEdited(null)}
      onChangeText={text => {
        setEdited(text);
        onChangeText(text);
      }}
    />
  );
}

const NAME_HINTS: Partial<Record<FieldOrigin, TextKey>> = {
  'card-front': 'auth.reg.nameFromFront',
  typed: 'auth.reg.hintTyped',
};

/** The member can correct letters of her name. Everything else is locked to the card. */
function PersonalDetails({card: {fields, origin, cardReader}}: {card: IdCard}) {
  const {t, lang} = useT();
  const isChecked = (key: (typeof CHECK_DIGIT_KEYS)[number]) =>
    fields.mrzValid && CHECK_DIGIT_KEYS.includes(key) && fields[key] !== '';
  return (
    <>
      <FieldFromCard
        label={t('auth.reg.fullName')}
        value={fields.fullName}
        onChangeText={cardReader.setName}
        hint={t((origin.fullName && NAME_HINTS[origin.fullName]) ?? 'auth.reg.nameHint')}
        autoCapitalize="characters"
        autoCorrect={false}
        autoComplete="off"
        // Otherwise, Android’s keyboards offer "Next", which skips the place where she votes.
        returnKeyType="done"
      />
      <Card style={styles.locked}>
        <LockedRow
          mono
          label={t('auth.reg.idNumber')}
          value={fields.idNumber}
          checked={isChecked('idNumber')}
        />
        <LockedRow
          mono
          label={t('auth.reg.serialNumber')}
          value={fields.serialNumber}
          checked={isChecked('serialNumber')}
        />
        <LockedRow
          label={t('auth.reg.dateOfBirth')}
          value={localDate(fields.dateOfBirth, lang, t)}
          checked={isChecked('dateOfBirth')}
        />
        <LockedRow label={t('auth.reg.gender')} value={localGender(fields.gender, t)} />
        <LockedRow
          last
          label={t('auth.reg.cardExpires')}
          value={localDate(fields.dateOfExpiry, lang, t)}
          checked={isChecked('dateOfExpiry')}
        />
      </Card>
    </>
  );
}

const PLACES_ON_CARD = FRONT_KEYS.filter(key => key !== 'county');

/** The places printed on the front of the card, which only the server reads. */
function PlacesOnCard({card: {fields, origin, readSource, check, cardReader}}: {card: IdCard}) {
  const {t} = useT();
  const isBeingRead = readSource === 'device' && check.status === 'running';
  const hintFor = (from: FieldOrigin | undefined): TextKey => {
    if (from === 'card-front') return 'auth.reg.hintFront';
    if (from === 'typed') return 'auth.reg.hintTyped';
    return isBeingRead ? 'auth.reg.hintReading' : 'auth.reg.hintOptional';
  };
  return PLACES_ON_CARD.map(key => (
    <FieldFromCard
      key={key}
      label={t(`auth.place.${key}`)}
      value={fields[key]}
      onChangeText={text => cardReader.setFrontField(key, text)}
      placeholder={t(isBeingRead ? 'auth.reg.readingPlaceholder' : 'auth.reg.asOnCard')}
      hint={t(hintFor(origin[key]))}
      autoCapitalize="words"
      autoCorrect={false}
    />
  ));
}

const STILL_TO_COME = [
  ['04', 'auth.reg.soonConsent', 'auth.reg.soonConsentLine'],
  ['05', 'auth.reg.soonAccount', 'pin.reg.soonAccountLine'],
  ['06', 'auth.reg.soonReview', 'auth.reg.soonReviewLine'],
] as const;

function StillToCome() {
  const {t} = useT();
  return (
    <View style={styles.toCome}>
      <Txt accessibilityRole="header" variant="strong">
        {t('auth.reg.stillToCome')}
      </Txt>
      {STILL_TO_COME.map(([number, step, line]) => (
        <View key={number} style={styles.toComeRow}>
          <Txt variant="code" color={color.brandDeep}>
            {number}
          </Txt>
          <Text style={[type.bodyS, styles.fill, {color: color.ink2}]}>
            <Text style={{fontFamily: font.bold, color: color.ink}}>{t(step)}</Text>
            {t(line)}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: {flex: 1, minWidth: 0},
  organization: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  locked: {paddingVertical: 0},
  toCome: {
    gap: space.s,
    padding: space.card,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderRadius: radius.card,
    borderColor: color.accentGrey,
  },
  toComeRow: {flexDirection: 'row', gap: space.m},
});

import {useEffect, useState} from 'react';
import {Image, StyleSheet, View} from 'react-native';
import {apiClient} from '../../core/api/apiClient';
import type {UserProfile} from '../../core/session/UserProfile';
import {type Translate, useT} from '../../i18n';
import {fmtDate} from '../../i18n/dates';
import {humaniseCode} from '../../i18n/humaniseCode';
import {CARD_SHAPE, color, DetailRow, Icon, radius, space} from '../../ui';
import {type IdentityStepKey, isRegisteredWithMrz} from '../identitySteps';
import {ReviewChip} from '../kit/ReviewChip';
import {DotLabel} from './DotLabel';
import '../texts/cardRead';
import '../texts/home';
import '../texts/personalDetails';

const UNKNOWN = '—';

/** Returns a date without its time of day: some dates of birth and expiry are stored with one. */
const dateOnly = (date: unknown) =>
  typeof date === 'string' && date ? (fmtDate(date.slice(0, 10), true) ?? date) : UNKNOWN;

const GENDERS = {
  MALE: 'kyc.gender.male',
  FEMALE: 'kyc.gender.female',
  OTHER: 'kyc.gender.other',
  PREFER_NOT_TO_SAY: 'kyc.gender.preferNot',
} as const;

function genderWord(t: Translate, gender: string | undefined) {
  if (!gender) return UNKNOWN;
  const known = GENDERS[gender.toUpperCase() as keyof typeof GENDERS];
  return known ? t(known) : humaniseCode(gender);
}

/** Shows what was recorded when the member registered, below the step that registration completed. */
export function RegistrationDetails({step, user}: {step: IdentityStepKey; user: UserProfile | null}) {
  return (
    <View style={styles.details}>
      {step === 'personal_info' ? <PersonalFacts user={user} /> : <CardFacts user={user} />}
    </View>
  );
}

function PersonalFacts({user}: {user: UserProfile | null}) {
  const {t} = useT();
  const {county, subCounty} = user ?? {};
  return (
    <>
      <DotLabel label={t('kyc.home.capturedAtRegUpper')} />
      <DetailRow label={t('kyc.field.fullName')} value={user?.fullName || UNKNOWN} divider />
      <DetailRow label={t('kyc.field.idNumber')} value={user?.nationalId || UNKNOWN} mono divider />
      <DetailRow label={t('kyc.field.dob')} value={dateOnly(user?.dateOfBirth)} divider />
      <DetailRow label={t('kyc.field.gender')} value={genderWord(t, user?.gender)} divider />
      <DetailRow
        label={t('kyc.field.nationality')}
        value={user?.nationality || 'Kenyan'}
        divider={!!county}
      />
      {county && (
        <DetailRow label={t('kyc.field.countySub')} value={subCounty ? `${county} / ${subCounty}` : county} />
      )}
    </>
  );
}

function CardFacts({user}: {user: UserProfile | null}) {
  const {t} = useT();
  const isRead = isRegisteredWithMrz(user);
  return (
    <>
      <DotLabel label={t('kyc.home.scannedAtRegUpper')} />
      <View style={styles.sides}>
        <CardSide side={t('kyc.home.doc.front')} photo={user?.documentFrontUrl} isRead={isRead} />
        <CardSide side={t('kyc.home.doc.back')} photo={user?.documentBackUrl} isRead={isRead} />
      </View>
      <DetailRow label={t('kyc.field.nameOnCard')} value={user?.fullName || UNKNOWN} divider />
      <DetailRow label={t('kyc.field.idNumber')} value={user?.nationalId || UNKNOWN} mono divider />
      {user?.serialNumber && (
        <DetailRow label={t('kyc.field.serial')} value={user.serialNumber} mono divider />
      )}
      <DetailRow label={t('kyc.field.dob')} value={dateOnly(user?.dateOfBirth)} divider />
      {user?.dateOfExpiry && (
        <DetailRow label={t('kyc.field.expires')} value={dateOnly(user.dateOfExpiry)} divider />
      )}
      <DetailRow label={t('kyc.field.gender')} value={genderWord(t, user?.gender)} />
    </>
  );
}

/** Loads a photo that the server gives only to the member herself. */
function useOwnPicture(path: string | undefined) {
  const [picture, setPicture] = useState<string | null>(null);
  useEffect(() => {
    if (!path) return;
    let isShown = true;
    apiClient.downloadPicture(path).then(
      loaded => isShown && setPicture(loaded),
      // Without the photo, the chip below it still says that the server has it.
      () => {},
    );
    return () => {
      isShown = false;
    };
  }, [path]);
  return picture;
}

function CardSide({side, photo, isRead}: {side: string; photo: string | undefined; isRead: boolean}) {
  const {t} = useT();
  const picture = useOwnPicture(photo);
  const isKnown = Boolean(photo) || isRead;
  const words = photo ? 'kyc.home.doc.kept' : isRead ? 'kyc.home.doc.read' : 'kyc.home.doc.missing';
  return (
    <View style={styles.side}>
      <View style={styles.card}>
        {picture ? (
          <Image
            source={{uri: picture}}
            accessibilityLabel={t('kyc.home.doc.photoA11y', {side})}
            resizeMode="cover"
            style={styles.photo}
          />
        ) : (
          <Icon name={isKnown ? 'id-card' : 'x'} size={30} color={isKnown ? color.brandDeep : color.neg} />
        )}
      </View>
      <ReviewChip label={t(words, {side})} tone={isKnown ? 'brand' : 'danger'} small />
    </View>
  );
}

const styles = StyleSheet.create({
  details: {paddingHorizontal: 14, paddingBottom: space.m, gap: space.xxs},
  sides: {flexDirection: 'row', gap: space.m, marginVertical: space.s},
  side: {flex: 1, gap: space.s},
  card: {
    aspectRatio: CARD_SHAPE,
    borderRadius: radius.m,
    overflow: 'hidden',
    backgroundColor: color.fog,
    alignItems: 'center',
    justifyContent: 'center',
  },
  photo: {width: '100%', height: '100%'},
});

import {useRef, useState} from 'react';
import {View} from 'react-native';
import {isUnanswered, messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {now} from '../../core/clock';
import type {useRequest} from '../../core/requests/useRequest';
import {useAuthStore} from '../../core/session/session';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {type TextKey, tr, useT} from '../../i18n';
import {comeIntoView} from '../../platform/comeIntoView';
import {ActionButton, BottomSheet, ChoicePills, ErrorNote, space, TextField, Txt} from '../../ui';
import {ADULT_AGE, newestBirthYear} from '../fields/calendarDay';
import {DateField} from '../fields/DateField';
import {PlaceFields} from '../fields/PlaceFields';
import {IDENTITY_STEP_COUNT, serverNextStep} from '../identitySteps';
import '../texts/home';
import '../texts/personalDetails';
import '../texts/steps';
import {phaseTimer} from '../verification/phaseTimer';
import {recordStep} from '../verification/verificationService';
import {detailsOf, missingDetail, type PersonalDetails, phoneToSend, profileChanges} from './personalDetails';
import type {useIdentityProgress} from './useIdentityProgress';

const GENDERS = [
  ['MALE', 'kyc.gender.male'],
  ['FEMALE', 'kyc.gender.female'],
  ['OTHER', 'kyc.gender.other'],
  ['PREFER_NOT_TO_SAY', 'kyc.gender.preferNot'],
] as const satisfies [string, TextKey][];

const placeOf = ({county, constituency, ward}: PersonalDetails) => ({county, constituency, ward});

interface PersonalDetailsSheetProps {
  /** When the sheet was opened; null while it is closed. */
  openedAt: number | null;
  onClose: () => void;
  progress: ReturnType<typeof useIdentityProgress>;
  saving: ReturnType<typeof useRequest>;
}

/**
 * Step 1: a sheet over the identity home with the member's details. Unsaved input stays until she leaves the
 * home.
 */
export function PersonalDetailsSheet({openedAt, onClose, progress, saving}: PersonalDetailsSheetProps) {
  const {t} = useT();
  const {error, message, setMessage, ensureSession, reload, refreshSteps} = progress;
  const user = useAuthStore(session => session.user);
  const [typed, setTyped] = useState<Partial<PersonalDetails>>({});
  const {busy, failure, clearFailure, send} = saving;
  const details = detailsOf(user, typed);
  const missing = missingDetail(details);
  const firstEmpty = useRef<View>(null);
  const phoneField = useRef<View>(null);
  const [refusedPhone, setRefusedPhone] = useState<string | null>(null);
  const refFor = (detail: typeof missing) => (detail === missing ? firstEmpty : undefined);
  // After a lost response, the member may already have to sign in with the new phone number. That warning stays.
  const clearMessage = () => isUnanswered(failure) || setMessage('');
  const change = (changes: Partial<PersonalDetails>) => {
    setTyped(before => ({...before, ...changes}));
    // "Fill in all required fields" stays until the last one is filled in.
    const isMissingAny = missingDetail(detailsOf(user, {...typed, ...changes})) !== undefined;
    if (!missing || !isMissingAny) clearMessage();
  };

  async function save() {
    const timer = phaseTimer(openedAt ?? undefined);
    timer.lap('formMs');
    const owner = currentOwner();
    const {phone, ...others} = profileChanges(user, details);
    // The member signs in with her phone number and may have changed it on another phone, so send it only if
    // she edited it.
    const changes = typed.phone === undefined ? others : {...others, phone};
    await apiClient.updateProfile(changes);
    if (!isCurrentOwner(owner)) return;
    useAuthStore.getState().changeProfile(changes);
    // From here on, show the profile, which also has what the member changes on another phone.
    setTyped({});
    timer.lap('profileSaveMs');
    onClose();
    const session = (await ensureSession())?.latestSession;
    timer.lap('sessionMs');
    if (!session) return;
    await recordStep(session.id, 'personal_info', {timings: timer.done()}, serverNextStep('personal_info'));
    // Only a whole reload removes the note that an earlier one has failed.
    await (error === null ? refreshSteps().catch(reload) : reload());
  }

  function handleSavePersonalInfo() {
    if (missing) {
      comeIntoView(firstEmpty.current);
      clearFailure();
      setMessage(t('kyc.home.err.fillRequired'));
      return;
    }
    if (phoneToSend(user, details.phone) === null) {
      clearMessage();
      setRefusedPhone(details.phone);
      // Scroll after the re-render, so that the field's error comes into view too.
      setTimeout(() => comeIntoView(phoneField.current));
      return;
    }
    setMessage('');
    void send(save, undefined, error => {
      setMessage(messageOf(error, tr('kyc.home.err.savePersonal')));
      // The server may have saved the new phone number although no response came.
      if (isUnanswered(error)) void useAuthStore.getState().refreshProfile();
    });
  }

  return (
    <BottomSheet
      visible={openedAt !== null}
      kicker={t('kyc.stepOf', {n: 1, total: IDENTITY_STEP_COUNT})}
      title={t('kyc.step.personal_info.title')}
      onClose={() => {
        // The identity home shows the same message, but nothing can be corrected there.
        clearMessage();
        onClose();
      }}
      closedBy="button"
      footer={
        <>
          {message !== '' && <ErrorNote>{message}</ErrorNote>}
          <ActionButton
            variant="green"
            title={t('kyc.form.saveContinue')}
            icon="forward"
            loading={busy}
            onPress={handleSavePersonalInfo}
          />
        </>
      }
    >
      <View ref={refFor('fullName')}>
        <TextField
          label={t('kyc.form.fullName')}
          placeholder={t('kyc.form.asOnCard')}
          value={details.fullName}
          onChangeText={fullName => change({fullName})}
          autoCapitalize="words"
          autoCorrect={false}
        />
      </View>
      <View ref={refFor('nationalId')}>
        <TextField
          label={t('kyc.form.nationalId')}
          placeholder={t('kyc.form.idExample')}
          value={details.nationalId}
          onChangeText={nationalId => change({nationalId})}
          keyboardType="numeric"
          // Otherwise, Android’s keyboards offer "Next", which skips the date and the choice below.
          returnKeyType="done"
          mono
        />
      </View>
      <View ref={refFor('dateOfBirth')}>
        <DateField
          label={t('kyc.form.dob')}
          value={details.dateOfBirth}
          onChange={dateOfBirth => change({dateOfBirth})}
          newestYear={newestBirthYear(ADULT_AGE, new Date(now()))}
        />
      </View>
      <View ref={refFor('gender')} style={{gap: space.s}}>
        <Txt variant="strongS">{t('kyc.form.gender')}</Txt>
        <ChoicePills
          compact
          label={t('kyc.form.gender')}
          choices={GENDERS.map(([value, label]) => ({value, label: t(label)}))}
          value={GENDERS.find(([gender]) => gender === details.gender)?.[0] ?? null}
          onChange={gender => change({gender})}
        />
      </View>
      <View ref={phoneField}>
        <TextField
          label={t('kyc.form.phone')}
          placeholder="+254..."
          value={details.phone}
          onChangeText={phone => change({phone})}
          error={details.phone === refusedPhone ? t('kyc.form.phoneInvalid') : null}
          keyboardType="phone-pad"
          mono
        />
      </View>
      <View ref={refFor('county')}>
        <PlaceFields value={placeOf(details)} onChange={place => change(place)} countyRequired />
      </View>
    </BottomSheet>
  );
}

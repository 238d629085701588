import {View} from 'react-native';
import {type Translate, useT} from '../../../i18n';
import {localDate, localGender} from '../../../identity';
import {Chip, color, TickRow, Txt} from '../../../ui';
import '../../texts/registration';
import {toE164} from '../../../core/phoneNumber';
import {consentComplete, consentTextKeys, MEMBER_CONSENT_PURPOSES} from '../../consent/consent';
import '../../texts/accountSetup';
import '../../texts/cardDetails';
import '../../texts/consent';
import '../../texts/newPin';
import '../../../identity/texts/places';
import '../../texts/signIn';
import type {AccountSetup} from '../accountSetup/useAccountSetup';
import {CardCheckNotice} from '../cardRead/CardCheckNotice';
import {cleanName, type FrontKey} from '../cardRead/IdForm';
import type {IdCard} from '../cardRead/useIdCard';
import {Under18Notice} from '../details/Under18Notice';
import {typeWords} from '../organisation/PublicOrganization';
import {CardThumbs} from '../scan/CardThumbs';
import type {NewMember} from '../useNewMember';
import {ConsentNotice} from './ConsentNotice';
import {ReviewCard} from './ReviewCard';

export const reviewView = (member: NewMember, t: Translate) => ({
  title: t('auth.reg.s6Title'),
  body: t('auth.reg.s6Body'),
  content: <ReviewStep {...member} />,
  continueText: t('auth.createAccount'),
  canContinue: member.isAdult && !member.isUnder18 && consentComplete(member.ticked),
});

/** Shows everything on one page before the account is created. */
function ReviewStep({
  organization,
  card,
  scan,
  votingPlace,
  ticked,
  account,
  isUnder18,
  isAdult,
  setIsAdult,
  rescan,
  isCreating,
}: NewMember) {
  const {t} = useT();
  return (
    <>
      <CardCheckNotice
        check={card.check}
        readSource={card.readSource}
        fields={card.fields}
        onRescan={rescan}
        isRescanDisabled={isCreating}
      />
      <ReviewCard
        title={t('auth.reg.organisation')}
        rows={[
          {label: t('auth.reg.organisation'), value: organization?.name || '—'},
          {label: t('auth.reg.type'), value: organization ? typeWords(organization.type, t) : '—'},
        ]}
      />
      <CardReview card={card} />
      <PlacesReview card={card} votingPlace={votingPlace} />
      <ReviewCard
        title={t('auth.reg.youAgreeTo')}
        rows={MEMBER_CONSENT_PURPOSES.map(({key}) => ({
          label: t(consentTextKeys(key).label),
          value: ticked.includes(key) ? (
            <Chip tone="ok" icon="check" label={t('common.yes')} />
          ) : (
            <Chip tone="grey" label={t('common.no')} />
          ),
        }))}
      />
      <AccountReview account={account} />
      <CardThumbs photos={scan.photos} />
      {isUnder18 ? (
        <Under18Notice />
      ) : (
        <TickRow label={t('auth.ageTick')} ticked={isAdult} onChange={setIsAdult} disabled={isCreating} />
      )}
      <ConsentNotice />
    </>
  );
}

function CardReview({card: {fields, origin, readSource}}: {card: IdCard}) {
  const {t, lang} = useT();
  const isPhoneRead = readSource === 'device';
  const name = cleanName(fields.fullName);
  const typed = origin.fullName === 'typed' ? t('auth.reg.typed') : '';
  return (
    <ReviewCard
      title={t('auth.reg.fromIdCard')}
      rows={[
        {
          label: t('auth.reg.fullName'),
          value:
            name && origin.fullName === 'card-front' ? (
              <View>
                <Txt variant="kvValue">{name}</Txt>
                <Txt variant="small" color={color.ink3}>
                  {t('auth.reg.nameFromFront')}
                </Txt>
              </View>
            ) : (
              name && name + typed
            ),
        },
        {label: t('auth.reg.idNumber'), value: fields.idNumber, mono: true},
        {label: t('auth.reg.dateOfBirth'), value: localDate(fields.dateOfBirth, lang, t)},
        {label: t('auth.reg.gender'), value: localGender(fields.gender, t)},
        {label: t('auth.reg.serialNo'), value: fields.serialNumber, mono: true},
        {label: t('auth.reg.cardExpires'), value: localDate(fields.dateOfExpiry, lang, t)},
        {label: t('auth.reg.read'), value: t(isPhoneRead ? 'auth.reg.onThisPhone' : 'auth.reg.byQuillmere')},
        {
          label: t('auth.reg.checkDigits'),
          value: fields.mrzValid ? (
            <Chip tone="ok" icon="check" label={t(isPhoneRead ? 'auth.reg.verified' : 'auth.reg.pass')} />
          ) : (
            <Chip tone="grey" label={t('auth.reg.notConfirmed')} />
          ),
        },
      ].map(row => ({...row, value: row.value || '—'}))}
    />
  );
}

function PlacesReview({card, votingPlace}: {card: IdCard; votingPlace: NewMember['votingPlace']}) {
  const {t} = useT();
  const onCard = (key: FrontKey) => {
    const {fields, origin} = card;
    return fields[key].trim() && fields[key] + (origin[key] === 'typed' ? t('auth.reg.typed') : '');
  };
  const places = [
    ['county', onCard('county')],
    ['constituency', votingPlace.constituency.trim()],
    ['ward', votingPlace.ward.trim()],
    ['subCounty', onCard('subCounty')],
    ['location', onCard('location')],
    ['subLocation', onCard('subLocation')],
  ] as const;
  return (
    <ReviewCard
      title={t('auth.reg.location')}
      rows={places.map(([key, place]) => ({label: t(`auth.place.${key}`), value: place || '—'}))}
    />
  );
}

function AccountReview({account: {draft, signsInByEmail, needsCode}}: {account: AccountSetup}) {
  const {t} = useT();
  const {phone, phoneToken, email} = draft;
  const confirmation = phoneToken ? (
    <Chip tone="ok" icon="check" label={t('auth.reg.confirmed')} />
  ) : (
    <Chip tone="grey" label={t(needsCode ? 'auth.reg.notConfirmed' : 'auth.reg.notNeeded')} />
  );
  return (
    <ReviewCard
      title={t('auth.reg.account')}
      rows={[
        {label: t('pin.reg.signInWith'), value: t(signsInByEmail ? 'pin.reg.withEmail' : 'pin.reg.withPin')},
        {label: t('auth.reg.phone'), value: toE164(phone) || phone || '—', mono: true},
        {label: t('auth.reg.phoneConfirmedLabel'), value: confirmation},
        {label: t('auth.email'), value: email.trim() || t('common.none')},
        // Always the same number of dots, so that nobody who sees the screen learns the length.
        signsInByEmail
          ? {label: t('auth.password'), value: '••••••••'}
          : {label: t('pin.label'), value: '••••'},
      ]}
    />
  );
}

import {Image, ScrollView, StyleSheet, View} from 'react-native';
import {InkNote} from '../../core/camera/InkNote';
import {type Translate, useT} from '../../i18n';
import {comeIntoView} from '../../platform/comeIntoView';
import {
  ActionButton,
  Button,
  CARD_SHAPE,
  color,
  LiveChip,
  LiveStatus,
  radius,
  readableWidth,
  space,
  Txt,
} from '../../ui';
import type {CardSide} from '../capture/cardSides';
import {RetakePhotos} from '../capture/RetakePhotos';
import {isNoRealCard, type PhotoVerdict} from '../capture/useCardReading';
import {compareWithProfile, profileMismatchText} from '../cardRead/compareWithProfile';
import {PhoneReadPanel} from '../cardRead/PhoneReadPanel';
import '../texts/checks';
import '../texts/document';
import {UploadLine} from '../uploads/UploadLine';
import {SideSwitch} from './SideSwitch';
import type {DocumentStep} from './useDocumentStep';

export const PHOTOS_PANEL_HEIGHT = 196;

const SIDES = {
  front: {
    name: 'kyc.doc.front',
    photo: 'kyc.doc.frontOfCard',
    captured: 'kyc.doc.frontCaptured',
    retake: 'kyc.doc.retakeFront',
  },
  back: {
    name: 'kyc.doc.back',
    photo: 'kyc.doc.backOfCard',
    captured: 'kyc.doc.backCaptured',
    retake: 'kyc.doc.retakeBack',
  },
} as const;

function verdictWords({isChecking, answer}: PhotoVerdict, t: Translate) {
  if (isChecking) return t('kyc.doc.checkingPhoto');
  const hasPassed = answer !== null && !answer.error && answer.is_real_document === true;
  return t(hasPassed ? 'kyc.doc.photoPassed' : 'kyc.track.captured');
}

/** Shows the photos taken so far, and the results of their checks. */
export function CardPhotos({step}: {step: DocumentStep}) {
  const {t} = useT();
  const {card, reading, note} = step;
  const {side, photos} = card;
  const other: CardSide = side === 'front' ? 'back' : 'front';
  const isKeptAnyway = isNoRealCard(reading.front.answer) || isNoRealCard(reading.back.answer);
  return (
    <ScrollView contentContainerStyle={styles.list}>
      <View style={styles.photo}>
        <Image
          accessibilityLabel={t(SIDES[side].photo)}
          source={{uri: photos[side]!}}
          resizeMode="cover"
          style={[StyleSheet.absoluteFill, styles.picture]}
        />
        <LiveChip
          size="m"
          passed
          label={`${t(SIDES[side].name)} · ${verdictWords(reading[side], t)}`}
          style={styles.verdict}
        />
        <Retake step={step} side={side} style={styles.retake} />
      </View>
      {photos[other] && (
        <View style={styles.other}>
          <Image aria-hidden source={{uri: photos[other]}} style={styles.thumb} />
          <View style={styles.words}>
            <Txt variant="strongS" color={color.white}>
              {t(SIDES[other].captured)}
            </Txt>
            <Txt variant="bodyS" color={color.onInk74}>
              {verdictWords(reading[other], t)}
            </Txt>
          </View>
          <Retake step={step} side={other} />
        </View>
      )}
      {note && <InkNote>{t(note)}</InkNote>}
      {isKeptAnyway && (
        <>
          <InkNote>{t('kyc.doc.keptAnyway')}</InkNote>
          <RetakePhotos onStartOver={step.startOver} />
        </>
      )}
      <CodeLines step={step} />
      <UploadLine sessionId={step.sessionId} />
    </ScrollView>
  );
}

function Retake({step, side, style}: {step: DocumentStep; side: CardSide; style?: object}) {
  const {t} = useT();
  return (
    <Button
      variant="secondary"
      size="s"
      full={false}
      leadingIcon="retry"
      title={t('kyc.doc.retake')}
      accessibilityLabel={t(SIDES[side].retake)}
      onPress={() => step.retake(side)}
      style={style}
    />
  );
}

/** Shows what the phone has read on the card's back, and whether it matches the member's account. */
function CodeLines({step: {reading, profile}}: {step: DocumentStep}) {
  const {t} = useT();
  const {phone: state} = reading;
  switch (state.status) {
    case 'idle':
      return null;
    case 'reading':
      return <LiveStatus onInk label={t('kyc.doc.readingCode')} />;
    case 'unread':
      return <InkNote tone="mint">{t('kyc.doc.unread')}</InkNote>;
    case 'read': {
      const {read, ms} = state.phone;
      const mismatch = profileMismatchText(compareWithProfile(read, profile), read, profile);
      return (
        <>
          <PhoneReadPanel read={read} ms={ms} note={t('kyc.doc.panelNote')} />
          {mismatch && (
            <View ref={comeIntoView}>
              <InkNote>{`${mismatch} ${t('kyc.doc.mismatchHelp')}`}</InkNote>
            </View>
          )}
        </>
      );
    }
  }
}

/** Shows who will see the photos, and the button to the next step. */
export function PhotosPanel({step}: {step: DocumentStep}) {
  const {t} = useT();
  const {card, isRescan} = step;
  const hasFront = card.photos.front !== null;
  return (
    <View style={styles.panel}>
      <SideSwitch card={card} />
      <Txt variant="bodyS" color={color.onInk74} align="center">
        {t(hasFront ? 'kyc.doc.whoSees' : 'kyc.doc.opensAfterFront')}
      </Txt>
      <ActionButton
        variant="green"
        title={t(isRescan ? 'kyc.doc.useThese' : 'kyc.doc.toSelfie')}
        icon={isRescan ? 'check' : 'forward'}
        disabled={!hasFront}
        onPress={step.proceed}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  list: {...readableWidth, padding: space.gutter, gap: space.m},
  // `minHeight` lets the box grow with enlarged text.
  photo: {aspectRatio: CARD_SHAPE, minHeight: 'auto', justifyContent: 'space-between', padding: space.s},
  picture: {borderRadius: radius.card, backgroundColor: color.ink},
  verdict: {alignSelf: 'flex-start'},
  retake: {alignSelf: 'flex-end'},
  other: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  thumb: {width: 76, aspectRatio: CARD_SHAPE, borderRadius: radius.s},
  words: {flex: 1},
  panel: {flex: 1, paddingTop: space.m, paddingHorizontal: space.gutter, gap: space.m},
});

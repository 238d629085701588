import {useNavigation} from '@react-navigation/native';
import {useEffect, useRef} from 'react';
import {Image, StyleSheet, View} from 'react-native';
import {CameraGate} from '../../core/camera/CameraGate';
import {ManualPhotoFallback} from '../../core/camera/ManualPhotoFallback';
import {useParams} from '../../core/navigation/useParams';
import {useAuthStore} from '../../core/session/session';
import {type TextKey, type Translate, useT} from '../../i18n';
import {
  CardCamera,
  type CardSide,
  CheckChips,
  cardAdvice,
  compareWithProfile,
  dropPhotosOf,
  isNoRealCard,
  PhoneReadPanel,
  profileMismatchText,
  RetakePhotos,
  TurnCardOverlay,
} from '../../identity';
import {comeIntoView} from '../../platform/comeIntoView';
import {
  ActionButton,
  AutoRing,
  Button,
  Callout,
  CameraTopBar,
  Card,
  CardFrame,
  color,
  Eyebrow,
  Icon,
  LiveChip,
  LiveStatus,
  radius,
  Screen,
  SegmentSwitch,
  space,
  Txt,
  useShortWideWindow,
  useShortWindow,
  WHOLE_IN_VIEW,
} from '../../ui';
import '../texts/idRecheck';
import {CheckedPhotos} from './CheckedPhotos';
import {BALLOT_CHECK, type IdRecheck, useIdRecheck} from './useIdRecheck';

/** In lower windows, a fixed footer would cover the frame for the card. In wide windows, the picture is larger. */
const FOOTER_FITS_FROM = {narrow: 450, wide: 670};

/** True on phones and small tablets held sideways. Many members hold them like this for a card's photo. */
function useIsSideways() {
  const isShortAndWide = useShortWideWindow(FOOTER_FITS_FROM.wide);
  return useShortWindow(FOOTER_FITS_FROM.narrow) || isShortAndWide;
}

const TIPS = [
  'liveness.rd.tip.flat',
  'liveness.rd.tip.sharp',
  'liveness.rd.tip.glare',
  'liveness.rd.tip.edges',
  'liveness.rd.tip.tilt',
] as const satisfies TextKey[];

/** Compares the member's ID card with the one that she verified with, then opens her ballot. */
export function ReVerifyDocumentScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const recheck = useIdRecheck(useParams('ReVerifyDocument'));
  const {card, problem, isComparing, isMatched} = recheck;
  useEffect(() => () => void dropPhotosOf(BALLOT_CHECK), []);

  const isSideways = useIsSideways();

  const title = t('liveness.rd.title');
  const goBack = () => navigation.goBack();
  const {side, photos, showSide} = card;
  const hasPhoto = photos[side] !== null;
  const footer = (
    <>
      {/* This message is in the footer, because on short phones nothing below the camera is in view. */}
      <View accessibilityLiveRegion="assertive" style={!problem && styles.away}>
        {problem && <Callout tone="signal">{problem}</Callout>}
      </View>
      <ActionButton
        variant="green"
        title={t(isMatched ? 'liveness.rd.verify.matched' : 'liveness.rd.verify.action')}
        icon={isMatched ? 'check' : 'forward'}
        loading={isComparing}
        accessibilityLabel={isComparing ? t('liveness.rd.verify.busy') : undefined}
        disabled={!photos.front}
        onPress={isMatched ? undefined : recheck.comparePhotos}
      />
      <Txt variant="small" align="center" color={color.onInk74}>
        {t(photos.front ? 'liveness.rd.foot.back' : 'liveness.rd.foot.front')}
      </Txt>
    </>
  );
  return (
    <CameraGate
      camera={card}
      screenTitle={title}
      onBack={goBack}
      missing={{title: t('liveness.rd.noCam.title'), body: t('liveness.rd.noCam.body')}}
      refused={{
        title: t('liveness.rd.perm.title'),
        body: t('liveness.rd.perm.body'),
        actionLabel: t('liveness.rd.perm.action'),
      }}
      checking={<Screen tone="ink" />}
    >
      <Screen
        tone="ink"
        header={<CameraTopBar title={title} left="back" onLeft={goBack} flashOff />}
        footer={!isSideways && footer}
      >
        <SegmentSwitch
          width={328}
          value={side}
          onChange={key => showSide(key as CardSide)}
          options={[
            {key: 'front', label: t('liveness.rd.side.front'), done: photos.front !== null},
            {key: 'back', label: t('liveness.rd.side.back'), done: photos.back !== null},
          ]}
          style={styles.centred}
        />
        <Txt align="center" color={color.white}>
          {t(side === 'front' ? 'liveness.rd.fit.front' : 'liveness.rd.fit.back')}
        </Txt>
        <Viewfinder recheck={recheck} />
        {isSideways && (
          <View ref={hasPhoto && photos.back ? comeIntoView : undefined} style={{gap: space.s}}>
            {footer}
          </View>
        )}
        {!hasPhoto && <CaptureStatus recheck={recheck} />}
        {isMatched && <Callout>{t('liveness.rd.matched')}</Callout>}
        <Findings recheck={recheck} />
        {!hasPhoto && <Tips />}
        <Txt variant="small" color={color.onInk74}>
          {t('liveness.rd.foot.register')}
        </Txt>
      </Screen>
    </CameraGate>
  );
}

/** The camera's picture with the frame for the card, or the photo that it took. */
function Viewfinder({recheck: {card, problem, isComparing}}: {recheck: IdRecheck}) {
  const {t} = useT();
  const {side, photos, frameCheck, isCapturing, probeStatus, secondsToTurn} = card;
  const photo = photos[side];
  const isFront = side === 'front';
  const isFound = isCapturing || frameCheck?.document_detected === true || probeStatus === 'found';
  const label = t(isFront ? 'liveness.rd.frame.front' : 'liveness.rd.frame.back');
  const isSideways = useIsSideways();
  const viewfinder = useRef<View>(null);
  useEffect(() => {
    if (isSideways) comeIntoView(viewfinder.current);
  }, [isSideways, side]);
  return (
    <View ref={viewfinder} style={styles.viewfinder}>
      {photo ? (
        <>
          <Image
            accessibilityLabel={t(
              isFront ? 'liveness.rd.captured.frontA11y' : 'liveness.rd.captured.backA11y',
            )}
            source={{uri: photo}}
            resizeMode="cover"
            style={StyleSheet.absoluteFill}
          />
          <LiveChip
            passed
            label={t(isFront ? 'liveness.rd.captured.front' : 'liveness.rd.captured.back')}
            style={styles.captured}
          />
          <Button
            variant="secondary"
            size="s"
            full={false}
            leadingIcon="retry"
            title={t('liveness.rd.retake')}
            accessibilityLabel={t(isFront ? 'liveness.rd.retake.front' : 'liveness.rd.retake.back')}
            disabled={isComparing}
            onPress={() => card.retake(side)}
            style={styles.retake}
          />
        </>
      ) : (
        <>
          <CardCamera card={card} />
          <CardFrame
            centerY={0.53}
            mrz={!isFront}
            live={false}
            found={isFound}
            label={isFound ? label + t('liveness.rd.frame.found') : label}
          />
        </>
      )}
      {isSideways && problem && (
        // Screen readers read this in the footer, which is out of view here.
        <View aria-hidden style={styles.problem}>
          <Callout tone="signal">{problem}</Callout>
        </View>
      )}
      {isComparing && (
        <View style={styles.veil}>
          <LiveStatus onInk label={t('liveness.rd.comparing')} />
        </View>
      )}
      <TurnCardOverlay
        card={card}
        title={t('liveness.rd.flip')}
        countdown={t('liveness.rd.scanningIn', {n: secondsToTurn})}
        buttonTitle={t('liveness.rd.scanNow')}
      />
    </View>
  );
}

function liveChecks({card: {side, frameCheck, probeStatus}}: IdRecheck): [TextKey, boolean][] {
  if (!frameCheck) return [];
  const checks: [TextKey, boolean][] = [
    ['liveness.rd.chk.card', frameCheck.document_detected],
    ['liveness.rd.chk.edges', frameCheck.edges_visible],
    ['liveness.rd.chk.text', frameCheck.text_readable],
    ['liveness.rd.chk.glare', !frameCheck.glare_detected],
    ['liveness.rd.chk.screen', !frameCheck.moire_detected],
    ['liveness.rd.chk.hologram', frameCheck.hologram_detected],
  ];
  if (side === 'back' && probeStatus !== 'off') {
    checks.push(['liveness.rd.chk.mrz', probeStatus === 'found' || probeStatus === 'read']);
  }
  return checks;
}

/** Shows what the camera still waits for, or a button to take the photo by hand if the camera doesn't take it. */
function CaptureStatus({recheck}: {recheck: IdRecheck}) {
  const {t, lang} = useT();
  const {side, frameCheck, isCapturing, probeStatus, manualPhotoReason, capture} = recheck.card;
  const advice = cardAdvice(recheck.card, t, lang);
  const hasCode = side === 'back' && probeStatus === 'found';
  const status = isCapturing
    ? 'liveness.rd.status.capturing'
    : hasCode
      ? 'liveness.rd.status.mrz'
      : 'liveness.rd.status.scanning';
  return (
    <>
      {manualPhotoReason && (
        // Right below the camera's picture, so that the member sees her card while she takes the photo.
        <View ref={comeIntoView}>
          <ManualPhotoFallback why={manualPhotoReason} what={t('liveness.rd.liveDown')} onCapture={capture} />
        </View>
      )}
      <CheckChips label={t('liveness.rd.checks.a11y')} checks={liveChecks(recheck)} />
      <LiveChip
        label={t(status)}
        accessibilityLabel={t(status)}
        passed={isCapturing}
        style={styles.centred}
      />
      {advice && (
        <Txt align="center" color={color.white}>
          {advice}
        </Txt>
      )}
      {!manualPhotoReason && (
        <AutoRing
          progress={isCapturing ? 1 : (frameCheck?.security_score ?? 0)}
          caption={t(side === 'front' ? 'liveness.rd.auto.front' : 'liveness.rd.auto.back')}
        />
      )}
    </>
  );
}

/** Shows what the phone and the server have read on the photos. */
function Findings({recheck: {card, reading}}: {recheck: IdRecheck}) {
  const {t} = useT();
  const user = useAuthStore(session => session.user);
  const {phone} = reading;
  const isCardUnrecognised = isNoRealCard(reading.front.answer) || isNoRealCard(reading.back.answer);
  return (
    <>
      {phone.status === 'reading' && <LiveStatus onInk label={t('liveness.rd.readingMrz')} />}
      {phone.status === 'read' && (
        <>
          <PhoneReadPanel read={phone.phone.read} ms={phone.phone.ms} note={t('liveness.rd.phoneNote')} />
          <Mismatch
            text={profileMismatchText(compareWithProfile(phone.phone.read, user), phone.phone.read, user)}
            t={t}
          />
        </>
      )}
      {isCardUnrecognised && (
        <>
          <Callout tone="signal">{t('liveness.rd.keptAnyway')}</Callout>
          <RetakePhotos onStartOver={card.startOver} />
        </>
      )}
      <CheckedPhotos reading={reading} />
    </>
  );
}

const Mismatch = ({text, t}: {text: string | null; t: Translate}) =>
  text ? <Callout tone="signal">{`${text} ${t('liveness.rd.profileNote')}`}</Callout> : null;

function Tips() {
  const {t} = useT();
  return (
    <Card tone="inkSoft" style={{gap: space.s}}>
      <Eyebrow onInk accessibilityRole="header">
        {t('liveness.rd.tips.title')}
      </Eyebrow>
      {TIPS.map(tip => (
        <View key={tip} style={styles.tip}>
          <Icon name="check" size={16} strokeWidth={3} color={color.mint} />
          <Txt variant="bodyS" color={color.white} style={{flex: 1}}>
            {t(tip)}
          </Txt>
        </View>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  centred: {alignSelf: 'center'},
  /** Cancels the gap below the empty view. */
  away: {marginBottom: -space.s},
  viewfinder: {
    ...WHOLE_IN_VIEW,
    aspectRatio: 4 / 3,
    overflow: 'hidden',
    borderRadius: radius.card,
    backgroundColor: color.camera,
  },
  // At the bottom, this message would cover the code lines on the card's back.
  problem: {position: 'absolute', left: space.s, right: space.s, top: space.s},
  captured: {position: 'absolute', top: space.s, left: space.s},
  retake: {position: 'absolute', right: space.s, bottom: space.s},
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.cameraNote,
  },
  tip: {flexDirection: 'row', gap: space.s},
});

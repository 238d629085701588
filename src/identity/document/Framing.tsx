import {Image, StyleSheet, useWindowDimensions, View} from 'react-native';
import {InkNote} from '../../core/camera/InkNote';
import {type TextKey, useT} from '../../i18n';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {
  ActionButton,
  AutoRing,
  Button,
  CardFrame,
  color,
  Icon,
  LiveChip,
  radius,
  size,
  space,
  Txt,
  useAnnounced,
  useIsLandscapePhone,
  useShortWindow,
} from '../../ui';
import {CardCamera} from '../capture/CardCamera';
import {CheckChips} from '../capture/CheckChips';
import {cardAdvice} from '../capture/cardAdvice';
import type {CardCapture} from '../capture/useCardCapture';
import '../../core/camera/texts';
import '../texts/capture';
import '../texts/chip';
import '../texts/document';
import {SideSwitch} from './SideSwitch';
import type {DocumentStep} from './useDocumentStep';

/** The frame's width in a short window, where the chips would cover a larger one. */
const SHORT_WINDOW_FRAME_WIDTH = 260;

/** On phones below this height, the frame shows no label of its own: the advice and the checks would cover it. */
const MIN_HEIGHT_FOR_LABEL = 740;

/** Tablets are at least this wide. On them, the frame leaves `room` above and below for the advice and the checks. */
const TABLET = {from: 600, room: 86};

const seesCode = ({probeStatus}: CardCapture) => probeStatus === 'found' || probeStatus === 'read';

/** Shows the camera's picture while the app looks for the card, and what the member must still change. */
export function Framing({step: {card, note}}: {step: DocumentStep}) {
  const {t} = useT();
  const isFront = card.side === 'front';
  const isFound = card.frameCheck?.document_detected || seesCode(card);
  const {width, height} = useWindowDimensions();
  const isLandscapePhone = useIsLandscapePhone();
  const isTablet = width >= TABLET.from && !isLandscapePhone;
  const isShort = useShortWindow() && !isTablet;
  const hasRoomForLabels = isTablet || height >= MIN_HEIGHT_FOR_LABEL;
  const label = t(isFront ? (isFound ? 'kyc.doc.frontFound' : 'kyc.doc.front') : 'kyc.doc.backCode');
  return (
    <>
      <CardCamera card={card} />
      {card.isCapturing && <View style={[StyleSheet.absoluteFill, styles.capturing]} />}
      <CardFrame
        found={isFound}
        mrz={!isFront}
        live={hasRoomForLabels}
        label={hasRoomForLabels ? label : undefined}
        frameWidth={isShort ? SHORT_WINDOW_FRAME_WIDTH : undefined}
        room={isTablet ? TABLET.room : undefined}
        centerY={isShort ? 0.6 : undefined}
      />
      <Advice card={card} />
      {note && <InkNote style={styles.note}>{t(note)}</InkNote>}
      {!note && !isShort && <Checks card={card} />}
    </>
  );
}

function Advice({card}: {card: CardCapture}) {
  const {t, lang} = useT();
  const {side, isCapturing} = card;
  const hasCode = side === 'back' && seesCode(card);
  const usual = t(side === 'front' ? 'kyc.doc.live.position' : 'kyc.doc.live.align');
  const label = isCapturing
    ? t('kyc.doc.live.capturing')
    : hasCode
      ? t('kyc.doc.live.codeFound')
      : (cardAdvice(card, t, lang) ?? usual).toUpperCase();
  return (
    <View style={styles.advice}>
      <LiveChip
        size="m"
        tone="hint"
        passed={isCapturing || hasCode}
        label={label}
        accessibilityLabel={label}
        style={styles.centred}
      />
    </View>
  );
}

function Checks({card}: {card: CardCapture}) {
  const {t} = useT();
  const {side, frameCheck, probeStatus} = card;
  if (!frameCheck) return null;
  const edgesOrCode: [TextKey, boolean] =
    side === 'front' || probeStatus === 'off'
      ? ['kyc.doc.chk.edges', frameCheck.edges_visible]
      : ['kyc.doc.chk.codeLines', seesCode(card)];
  const checks: [TextKey, boolean][] = [
    ['kyc.nfc.row.found', frameCheck.document_detected],
    edgesOrCode,
    ['kyc.doc.chk.sharp', frameCheck.text_readable],
    ['kyc.doc.chk.glare', !frameCheck.glare_detected],
    ['kyc.doc.chk.screen', !frameCheck.moire_detected],
  ];
  return <CheckChips label={t('kyc.doc.liveChecks')} checks={checks} style={styles.checks} />;
}

/** Shows how soon the photo will be taken, or a button for it if the live check is down or keeps refusing the card. */
export function FramingPanel({step}: {step: DocumentStep}) {
  const {t} = useT();
  const {card} = step;
  const {side, photos, manualPhotoReason} = card;
  const isFront = side === 'front';
  const other = isFront ? photos.back : photos.front;
  const manualPhotoNote =
    manualPhotoReason && t(manualPhotoReason === 'down' ? 'kyc.doc.liveDown' : 'kyc.doc.liveRefused');
  useAnnounced(manualPhotoNote);
  const skip = !isFront && photos.front && <SkipButton step={step} />;
  return (
    <View style={styles.panel}>
      <SideSwitch card={card} />
      {manualPhotoNote ? (
        <>
          <Txt variant="bodyS" color={color.onInk74} align="center">
            {manualPhotoNote}
          </Txt>
          <View style={styles.choice}>
            <View style={styles.photo}>
              <ActionButton
                variant="green"
                leadingIcon="camera"
                title={t('kyc.ui.takePhoto')}
                onPress={card.capture}
              />
            </View>
            {manualPhotoReason === 'refused' && skip}
          </View>
        </>
      ) : (
        <>
          <Txt
            variant="body"
            color={color.white}
            align="center"
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.8}
          >
            {t(isFront ? 'kyc.doc.fitFront' : 'kyc.doc.fitBack')}
          </Txt>
          <View>
            <AutoRing progress={readiness(card)} caption={isFront ? undefined : t('kyc.doc.ringCaption')} />
            <View style={[styles.aside, styles.start]}>
              {other && (
                <View
                  accessible
                  accessibilityRole="image"
                  accessibilityLabel={t(isFront ? 'kyc.doc.backCaptured' : 'kyc.doc.frontCaptured')}
                >
                  <Image aria-hidden source={{uri: other}} style={styles.thumb} />
                  <View style={styles.tick}>
                    <Icon name="check" size={11} strokeWidth={3.4} color={color.ink} />
                  </View>
                </View>
              )}
            </View>
            <View style={[styles.aside, styles.end]}>{skip}</View>
          </View>
        </>
      )}
    </View>
  );
}

function SkipButton({step: {isRescan, proceed}}: {step: DocumentStep}) {
  const {t} = useT();
  // An answer of the live check can bring this button to where the end of "Take the photo" was.
  const guarded = useMoveGuard({whenNew: true});
  return (
    <View ref={guarded}>
      <Button
        variant="text"
        onInk
        size="m"
        full={false}
        title={t('kyc.doc.skip')}
        accessibilityLabel={t(isRescan ? 'kyc.doc.skipRescanA11y' : 'kyc.doc.skipA11y')}
        onPress={proceed}
      />
    </View>
  );
}

/** Returns the ring's progress from 0 to 1. The card's score fills the first half, good frames in a row the second. */
function readiness(card: CardCapture) {
  const {side, frameCheck, steadiness, isCapturing, probeStatus} = card;
  const hasCode = side === 'back' && seesCode(card);
  if (isCapturing || (hasCode && probeStatus === 'read')) return 1;
  const seen =
    steadiness > 0 ? 0.5 + 0.5 * steadiness : Math.min(0.45, (frameCheck?.security_score ?? 0) * 0.5);
  return Math.max(seen, hasCode ? 0.6 : 0);
}

const styles = StyleSheet.create({
  capturing: {backgroundColor: color.cameraTaking},
  advice: {position: 'absolute', top: space.m, left: space.xs, right: space.xs},
  centred: {alignSelf: 'center'},
  note: {
    position: 'absolute',
    bottom: space.m,
    left: space.m,
    right: space.m,
    backgroundColor: color.cameraNote,
  },
  checks: {position: 'absolute', bottom: space.m, left: space.s, right: space.s},
  panel: {flex: 1, paddingTop: space.s, paddingHorizontal: space.gutter, gap: space.s},
  choice: {flexDirection: 'row', alignItems: 'center', gap: space.s},
  photo: {flex: 1},
  // Absolute, so that the ring's caption can use the whole width.
  aside: {position: 'absolute', top: 0, height: size.autoRing, justifyContent: 'center'},
  start: {left: 0},
  end: {right: 0},
  thumb: {width: 66, height: 42, borderRadius: radius.s},
  tick: {
    position: 'absolute',
    right: 2,
    top: -6,
    width: 20,
    height: 20,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.brand,
  },
});

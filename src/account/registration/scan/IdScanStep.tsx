import {StyleSheet, View} from 'react-native';
import {allowCamera} from '../../../core/camera/cameraPermission';
import {ManualPhotoFallback} from '../../../core/camera/ManualPhotoFallback';
import {type TextKey, type Translate, useT} from '../../../i18n';
import {RetakePhotos} from '../../../identity';
import {comeIntoView} from '../../../platform/comeIntoView';
import {
  ActionButton,
  Button,
  Callout,
  Card,
  CardHeader,
  color,
  ErrorNote,
  Icon,
  ProgressBar,
  space,
  Txt,
} from '../../../ui';
import '../../texts/idScan';
import {ReadingCard, readingBody, readingTitle} from '../cardRead/ReadingCard';
import type {IdCard} from '../cardRead/useIdCard';
import {CardThumbs} from './CardThumbs';
import {LiveChecks, LiveLine} from './LiveChecks';
import {SideTabs} from './SideTabs';
import type {CardScan} from './useCardScan';
import {Viewfinder} from './Viewfinder';
import '../../texts/registration';

const TIPS = [
  'auth.reg.tip1',
  'auth.reg.tip2',
  'auth.reg.tip3',
  'auth.reg.tip4',
] as const satisfies TextKey[];

interface IdScanProps {
  scan: CardScan;
  card: IdCard;
}

/** True if the card was read from both its photos, so that the member may go on. */
const isCardRead = ({scan: {photos}, card: {isReading, readSource, fields}}: IdScanProps) =>
  !!photos.front && !!photos.back && !isReading && !!readSource && !!fields.fullName && !!fields.idNumber;

/** Returns the heading of the step. */
function scanHeader({scan, card}: IdScanProps, t: Translate): {title: string; body?: string} {
  if (scan.access === 'missing') return {title: t('auth.reg.noCameraTitle')};
  if (scan.access !== 'allowed') return {title: t('auth.reg.allowTitle'), body: t('auth.reg.allowBody')};
  if (card.isReading) return {title: readingTitle(card.phase, t), body: readingBody(card.phase, t)};
  return scan.side === 'front'
    ? {title: t('auth.reg.frontTitle'), body: t('auth.reg.frontBody')}
    : {title: t('auth.reg.backTitle'), body: t('auth.reg.backBody')};
}

export const scanView = ({scan, card}: IdScanProps, t: Translate) => ({
  ...scanHeader({scan, card}, t),
  content: <IdScanStep scan={scan} card={card} />,
  continueText: isCardRead({scan, card}) && t('auth.reg.ctaContinueRead'),
  canContinue: true,
});

/** Photographs both sides of the ID card automatically, and reads them. */
function IdScanStep({scan, card}: IdScanProps) {
  const {t} = useT();
  if (scan.access === 'checking') return null;
  if (scan.access === 'missing') {
    return (
      <Card>
        <Txt variant="bodyL">{t('auth.reg.noCamera')}</Txt>
      </Card>
    );
  }
  if (scan.access !== 'allowed') {
    return (
      <ActionButton
        variant="green"
        leadingIcon="camera"
        title={t('auth.reg.allowCamera')}
        onPress={() => void allowCamera(scan.ask)}
      />
    );
  }
  if (card.isReading) {
    return (
      <>
        <CardThumbs photos={scan.photos} />
        <ReadingCard phase={card.phase} since={card.phaseSince} />
      </>
    );
  }
  return <Scanning scan={scan} card={card} />;
}

function Scanning({scan, card}: IdScanProps) {
  const {t} = useT();
  const {side, photos, frameCheck} = scan;
  const needsPhoto = photos[side] === null;
  const hasBoth = !!photos.front && !!photos.back;
  return (
    <>
      <SideTabs side={side} photos={photos} onShow={scan.showSide} />
      <Viewfinder scan={scan} />
      {needsPhoto && scan.manualPhotoReason && (
        <View ref={comeIntoView}>
          <ManualPhotoFallback
            why={scan.manualPhotoReason}
            onInk={false}
            what={t('auth.reg.liveCheckWhat')}
            onCapture={scan.capture}
          />
        </View>
      )}
      {needsPhoto && frameCheck && <LiveChecks frameCheck={frameCheck} probeStatus={scan.probeStatus} />}
      {needsPhoto && <LiveLine scan={scan} />}
      {needsPhoto && frameCheck && (
        <ProgressBar
          value={frameCheck.security_score}
          accessibilityLabel={t('auth.reg.photoQuality', {n: Math.round(frameCheck.security_score * 100)})}
        />
      )}
      {hasBoth && card.error !== '' && (
        <View ref={comeIntoView}>
          <ErrorNote style={styles.problem}>
            <Txt variant="strongS">{card.error}</Txt>
            {scan.needsNewPhotos && <RetakePhotos onInk={false} onStartOver={scan.startOver} />}
            <Button
              size="m"
              variant={scan.needsNewPhotos ? 'secondary' : 'primary'}
              leadingIcon="retry"
              title={t('auth.reg.readAgain')}
              onPress={scan.handleRead}
            />
            {!scan.needsNewPhotos && (
              <Button
                size="m"
                variant="secondary"
                leadingIcon="camera"
                title={t('auth.reg.retakeBack')}
                onPress={() => scan.retake('back')}
              />
            )}
          </ErrorNote>
        </View>
      )}
      {isCardRead({scan, card}) && (
        <Callout>
          {t(card.readSource === 'device' ? 'auth.reg.readDonePhone' : 'auth.reg.readDoneServer')}
        </Callout>
      )}
      {needsPhoto && (
        <Card>
          <CardHeader title={t('auth.reg.tipsTitle')} />
          {TIPS.map(tip => (
            <View key={tip} style={styles.tip}>
              <Icon name="check" size={18} strokeWidth={3} color={color.brandDeep} />
              <Txt variant="body" style={styles.tipText}>
                {t(tip)}
              </Txt>
            </View>
          ))}
        </Card>
      )}
      {scan.failure != null && <ErrorNote>{t('auth.reg.captureFailed')}</ErrorNote>}
    </>
  );
}

const styles = StyleSheet.create({
  problem: {gap: space.m},
  tip: {flexDirection: 'row', gap: space.s, marginTop: space.s},
  tipText: {flex: 1},
});

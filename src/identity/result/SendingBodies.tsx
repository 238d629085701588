import {ActivityIndicator, StyleSheet, View} from 'react-native';
import {useDateNow} from '../../core/useClock';
import {useT} from '../../i18n';
import {fmtStopwatch} from '../../i18n/dates';
import {ActionHero, Card, color, Icon, SectionHeader, space, Txt, useAnnounced} from '../../ui';
import type {IdentityStepKey} from '../identitySteps';
import {CheckList} from '../kit/CheckList';
import {NoteCard} from '../kit/NoteCard';
import {StatusTrack} from '../kit/StatusTrack';
import {stepTitle} from '../kit/stepLabels';
import {UploadList} from '../kit/UploadList';
import type {MissingItem} from '../review/missingEvidence';
import type {ReviewCheck} from '../review/reviewChecks';
import '../texts/home';
import '../texts/result';
import '../texts/uploads';
import type {UploadSummary} from '../uploads/summariseUploads';
import {RowLink} from './RowLink';

type Redo = (step: IdentityStepKey) => void;
type Uploads = UploadSummary & {retryFailed: () => void};

/** Shown until every photo has reached the server. */
export function WaitingBody({since, uploads, onRedo}: {since: number; uploads: Uploads; onRedo: Redo}) {
  const {t, tPlural} = useT();
  const time = fmtStopwatch((useDateNow(true) - since) / 1000);
  const {jobs, busy, retryFailed} = uploads;
  return (
    <>
      <ActionHero
        chip={
          busy.length > 0 ? tPlural('kyc.res.waitingFor', busy.length, {time}) : t('kyc.res.uploadsFinished')
        }
        title={t('kyc.res.makingSure')}
        line={t('kyc.res.makingSureLine')}
      />
      <UploadList jobs={jobs} hideSent onRetry={retryFailed} onRedo={onRedo} />
    </>
  );
}

interface UploadsFailedBodyProps {
  timedOut: boolean;
  uploads: Uploads;
  onRetry: () => void;
  onRedo: Redo;
}

export function UploadsFailedBody({timedOut, uploads, onRetry, onRedo}: UploadsFailedBodyProps) {
  const {t} = useT();
  const count = uploads.failed.length;
  const isStillSending = timedOut && uploads.busy.length > 0;
  const failed = count === 1 ? t('kyc.res.oneFailed') : t('kyc.res.manyFailed', {count});
  return (
    <>
      <NoteCard
        title={isStillSending ? t('kyc.res.stillSending') : failed}
        body={t(isStillSending ? 'kyc.res.slow' : 'kyc.res.nothingSent')}
      />
      <UploadList jobs={uploads.jobs} hideSent onRedo={onRedo} onRetry={count > 0 ? onRetry : undefined} />
    </>
  );
}

export function ConfirmingBody() {
  const {t} = useT();
  return (
    <Card style={styles.confirming}>
      <ActivityIndicator size="small" color={color.brandDeep} accessibilityLabel={t('kyc.res.confirming')} />
      <View style={styles.fill}>
        <Txt variant="strong">{t('kyc.res.confirming')}</Txt>
        <Txt variant="bodyS" color={color.slate}>
          {t('kyc.res.confirmingBody')}
        </Txt>
      </View>
    </Card>
  );
}

export function MissingBody({missing, onRedo}: {missing: MissingItem[]; onRedo: Redo}) {
  const {t} = useT();
  return (
    <>
      <NoteCard title={t('kyc.res.missingTitle')} body={t('kyc.res.missingBody')} />
      <Card padding={0}>
        {missing.map(({step, what}, index) => {
          const title = stepTitle(t, step);
          const isCard = step.key === 'document_capture';
          return (
            <View key={step.key} style={[styles.row, index > 0 && styles.divided]}>
              <View style={styles.disc}>
                <Icon name="alert" size={15} color={color.signalDeep} />
              </View>
              <View style={styles.fill}>
                <Txt variant="strongS">{what}</Txt>
                <Txt variant="small" color={color.slate}>
                  {t('kyc.res.stepDot', {n: step.number, title})}
                </Txt>
              </View>
              <RowLink
                label={t(isCard ? 'kyc.res.scan' : 'kyc.up.redo')}
                accessibilityLabel={isCard ? t('kyc.scanAgain') : t('kyc.redoWhat', {what: title})}
                onPress={() => onRedo(step.key)}
              />
            </View>
          );
        })}
      </Card>
    </>
  );
}

interface ProcessingBodyProps {
  since: number;
  resumed: boolean;
  /** True once the server has confirmed the send. The page is already shown before that. */
  isSent: boolean;
  checks: ReviewCheck[];
}

/** Shows the server's checks while they finish one by one. */
export function ProcessingBody({since, resumed, isSent, checks}: ProcessingBodyProps) {
  const {t} = useT();
  const time = fmtStopwatch((useDateNow(!resumed) - since) / 1000);
  // The focus moves to the page's title, which doesn't tell a screen reader that the send has worked.
  useAnnounced(isSent ? t('kyc.home.sentRunning') : null);
  return (
    <>
      <ActionHero
        chip={resumed ? t('kyc.home.sentRunning') : t('kyc.res.sentRunningTime', {time})}
        title={t('kyc.home.checksRunning')}
        line={t('kyc.res.processingLine')}
      >
        <StatusTrack index={1} />
      </ActionHero>
      <SectionHeader variant="title" title={t('kyc.res.theChecks')} note={t('kyc.res.asTheyFinish')} />
      <CheckList checks={checks} />
    </>
  );
}

const styles = StyleSheet.create({
  confirming: {flexDirection: 'row', alignItems: 'center', gap: space.l},
  fill: {flex: 1, minWidth: 0},
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.s,
    paddingHorizontal: space.l,
  },
  divided: {borderTopWidth: 1, borderTopColor: color.divider},
  disc: {
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.signalSoft,
  },
});

import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {
  ActionButton,
  ActionHero,
  Card,
  color,
  FailedState,
  IconBadge,
  SectionHeader,
  space,
  Txt,
} from '../../ui';
import {IDENTITY_STEP_COUNT, type IdentityStepKey} from '../identitySteps';
import {NoteCard} from '../kit/NoteCard';
import {UploadList} from '../kit/UploadList';
import {useKYCStore} from '../kycStore';
import '../texts/home';
import '../texts/result';
import '../texts/steps';
import {votingDayFace} from '../verification/summariseSteps';
import {DoneDisc} from './DoneDisc';
import {FaceForVotingDay, ReviewStepRow} from './ReviewStepRow';
import type {SubmissionPage} from './useSubmission';

interface ReviewBodyProps {
  page: SubmissionPage;
  org: string | null;
  refreshing: boolean;
  onRefresh: () => void;
  onRedo: (step: IdentityStepKey) => void;
}

/** Shows the button to send for review, and which steps the server has. */
export function ReviewBody({page, org, refreshing, onRefresh, onRedo}: ReviewBodyProps) {
  const {t} = useT();
  const {session, missing, rows, completedSteps, sendDisabled} = page;
  const onlyCard = missing.length === 1 && missing[0]!.step.key === 'document_capture';
  // If the server can't be reached, an officer's request for changes is still known from the store.
  const stored = useKYCStore(check => check.verificationResult);
  const shownSession = session ?? stored;
  const notes = shownSession?.reviewNotes;
  return (
    <>
      <ActionHero
        chip={t('kyc.res.stepLast', {n: IDENTITY_STEP_COUNT})}
        title={t('kyc.res.ready')}
        line={t('kyc.res.readyLine', {org: org ?? t('kyc.yourOrgInline')})}
        action={{
          label: t('kyc.step.review_submit.title'),
          accessibilityHint: t('kyc.res.sendHint'),
          disabled: sendDisabled,
          onPress: () => void page.actions.send(),
        }}
        note={sendDisabled ? t(onlyCard ? 'kyc.res.scanFirst' : 'kyc.res.finishMarked') : undefined}
      />
      {page.needsPhotos && <IdPhotosCard onScan={() => onRedo('document_capture')} />}
      {shownSession?.status === 'REVISION_REQUESTED' && (
        <NoteCard title={t('kyc.changesAsked')} body={notes ? `“${notes}”` : t('kyc.res.changesBody')} />
      )}
      <UploadsBlock page={page} onRedo={onRedo} />
      <SectionHeader variant="title" title={t('kyc.res.whatHas')} />
      {page.readFailed && !session ? (
        <FailedState
          title={t('kyc.res.whatHasFailed')}
          body={t('kyc.res.whatHasFailedBody')}
          retrying={refreshing}
          onRetry={onRefresh}
        />
      ) : (
        <Card padding={0}>
          {rows.map((row, index) => (
            <ReviewStepRow
              key={row.step.key}
              row={row}
              missing={missing.find(({step}) => step.key === row.step.key)}
              livenessRedoReasons={page.livenessRedoReasons}
              onRedo={onRedo}
              divided={index > 0}
            />
          ))}
          <FaceForVotingDay state={votingDayFace(completedSteps)} />
        </Card>
      )}
    </>
  );
}

function UploadsBlock({page: {uploads}, onRedo}: Pick<ReviewBodyProps, 'page' | 'onRedo'>) {
  const {t} = useT();
  const {jobs, sent, retryFailed} = uploads;
  if (jobs.length === 0) return null;
  if (sent.length < jobs.length) {
    return <UploadList jobs={jobs} hideSent onRetry={retryFailed} onRedo={onRedo} />;
  }
  return (
    <View accessible style={styles.reached}>
      <DoneDisc size={22} />
      <Txt variant="bodyS" color={color.slate} style={styles.fill}>
        {jobs.length === 1 ? t('kyc.res.uploadReached') : t('kyc.res.uploadsReached', {count: jobs.length})}
      </Txt>
    </View>
  );
}

function IdPhotosCard({onScan}: {onScan: () => void}) {
  const {t} = useT();
  return (
    <Card accessibilityLiveRegion="polite" style={styles.photos}>
      <View style={styles.photosTop}>
        <IconBadge icon="id-card" tone="coral" size={48} />
        <View style={styles.fill}>
          <Txt variant="strong" accessibilityRole="header">
            {t('kyc.res.needPhotos')}
          </Txt>
          <Txt variant="bodyS" color={color.slate}>
            {t('kyc.res.needPhotosBody')}
          </Txt>
        </View>
      </View>
      <ActionButton title={t('kyc.res.scanCard')} leadingIcon="camera" onPress={onScan} />
    </Card>
  );
}

const styles = StyleSheet.create({
  reached: {flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: space.xs},
  fill: {flex: 1},
  photos: {gap: space.m},
  photosTop: {flexDirection: 'row', alignItems: 'center', gap: space.m},
});

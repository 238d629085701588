import {useT} from '../../i18n';
import {ActionHero, color, SectionHeader, Txt} from '../../ui';
import {CheckList} from '../kit/CheckList';
import {NoteCard} from '../kit/NoteCard';
import {OfficerLine} from '../kit/OfficerLine';
import {StatusTrack} from '../kit/StatusTrack';
import {useAnnouncedOutcome} from '../kit/useAnnouncedOutcome';
import '../texts/result';
import {plainReason, resultWords} from './resultWords';
import type {SubmissionPage} from './useSubmission';

/** Shows what the checks found and, once there is one, the officer's decision. */
export function ResultBody({page, org}: {page: SubmissionPage; org: string | null}) {
  const {t} = useT();
  const {session, verified, checks, waitingOnServer, readFailed} = page;
  const words = session && resultWords(session, verified, org);
  useAnnouncedOutcome(words?.title ?? null, words?.line);
  if (!words) return null;
  const {chip, dot, title, line} = words;
  const reasons = (session.failureReasons ?? []).map(plainReason).filter(Boolean);
  return (
    <>
      <ActionHero chip={chip} chipDot={dot} title={title} line={line}>
        <StatusTrack index={verified ? 2 : 1} />
      </ActionHero>
      <SectionHeader
        variant="title"
        title={t('kyc.res.theChecks')}
        note={waitingOnServer ? t('kyc.res.someChecking') : undefined}
      />
      <CheckList checks={checks} />
      {readFailed && (
        <Txt variant="bodyS" color={color.signalDeep}>
          {t('kyc.res.refreshFailed')}
        </Txt>
      )}
      <OfficerLine />
      {reasons.length > 0 && (
        <NoteCard title={t('kyc.res.noted')}>
          {reasons.map(reason => (
            <Txt key={reason} variant="bodyS">{`• ${reason}`}</Txt>
          ))}
          <Txt variant="small" color={color.slate}>
            {t('kyc.res.notedFoot')}
          </Txt>
        </NoteCard>
      )}
    </>
  );
}

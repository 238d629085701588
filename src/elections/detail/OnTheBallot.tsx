import {useState} from 'react';
import {LastUpdatedNote} from '../../core/requests/LastUpdatedNote';
import {LoadFailure} from '../../core/requests/LoadFailure';
import {useT} from '../../i18n';
import {EmptyState, SectionHeader, SkeletonCard} from '../../ui';
import type {BallotPaper} from '../ballotPaper';
import {CandidateProfileSheet} from '../candidates/CandidateProfileSheet';
import {candidateNumberOf} from '../candidates/candidates';
import {CountNote} from '../pieces/CountNote';
import type {Candidate} from '../records';
import {RaceCard} from './RaceCard';
import {racesOf} from './races';
import '../texts/detail';

interface OnTheBallotProps {
  paper: BallotPaper | null;
  /** Why the ballot paper couldn't be loaded, or null. */
  error: unknown;
  /** When the cached ballot paper was loaded; null for a new one. */
  cachedAt: number | null;
  onRetry: () => void;
}

/** Shows the races and their candidates. A candidate's row opens her profile. */
export function OnTheBallot({paper, error, cachedAt, onRetry}: OnTheBallotProps) {
  const {t} = useT();
  const [unfolded, setUnfolded] = useState<Record<string, boolean>>({});
  const [shownCandidate, setShownCandidate] = useState<Candidate | null>(null);
  const races = paper ? racesOf(paper) : [];
  const isOrdered = races.length > 0 && paper?.candidates.every(one => candidateNumberOf(one) !== null);
  return (
    <>
      <SectionHeader
        variant="title"
        title={t('elections.detail.onBallot')}
        right={isOrdered && <CountNote muted>{t('elections.detail.inBallotOrder')}</CountNote>}
      />
      {error !== null && <LastUpdatedNote cachedAt={cachedAt} />}
      {races.map((race, index) => {
        const isOpen = unfolded[race.id] ?? index === 0;
        return (
          <RaceCard
            key={race.id}
            race={race}
            raceNumber={index + 1}
            isOpen={isOpen}
            onToggle={() => setUnfolded(previous => ({...previous, [race.id]: !isOpen}))}
            onCandidate={setShownCandidate}
          />
        );
      })}
      {races.length === 0 &&
        (error !== null ? (
          <LoadFailure error={error} title={t('elections.detail.candidatesFailed')} onRetry={onRetry} />
        ) : paper ? (
          <EmptyState
            icon="user"
            title={t('elections.detail.noCandidates')}
            body={t('elections.detail.noCandidatesBody')}
          />
        ) : (
          <SkeletonCard />
        ))}
      <CandidateProfileSheet candidate={shownCandidate} onClose={() => setShownCandidate(null)} />
    </>
  );
}

/** How the officer sees one answer at the door. */
export interface OutcomeLabel {
  title: string;
  tone: 'ok' | 'warn' | 'bad' | 'wait';
}

const LABELS: Record<string, OutcomeLabel> = {
  ACCREDITED: {title: 'Let them in', tone: 'ok'},
  DUPLICATE: {title: 'Already in', tone: 'warn'},
  CONFLICT: {title: 'Pass used twice', tone: 'bad'},
  EXPIRED: {title: 'Pass expired', tone: 'bad'},
  REVOKED: {title: 'Pass withdrawn', tone: 'bad'},
  WRONG_EVENT: {title: 'Other event', tone: 'bad'},
  CLOSED: {title: 'Door closed', tone: 'warn'},
  STALE: {title: 'Scan too old', tone: 'warn'},
  // These three outcomes come from the phone itself.
  SAVED: {title: 'Saved on phone', tone: 'wait'},
  SEEN_HERE: {title: 'Already in', tone: 'warn'},
  NOT_SAVED: {title: 'Scan not saved', tone: 'warn'},
};

export const outcomeLabel = (outcome: string | null | undefined): OutcomeLabel =>
  (outcome && Object.hasOwn(LABELS, outcome) ? LABELS[outcome] : null) ?? {
    title: 'Not a valid pass',
    tone: 'bad',
  };

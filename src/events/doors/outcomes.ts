/** How one answer at the door looks to the officer. */
export interface OutcomeLook {
  title: string;
  tone: 'ok' | 'warn' | 'bad' | 'wait';
}

const LOOKS: Record<string, OutcomeLook> = {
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

export const outcomeLook = (outcome: string | null | undefined): OutcomeLook =>
  (outcome && Object.hasOwn(LOOKS, outcome) ? LOOKS[outcome] : null) ?? {
    title: 'Not a valid pass',
    tone: 'bad',
  };

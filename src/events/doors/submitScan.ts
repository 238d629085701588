import {messageOf} from '../../core/api/ApiError';
import {createStoreUntil} from '../../core/session/createStoreUntil';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {accredit, type PassAnswer, type Scan} from './accredit';

/** If the officer returns to the door's page later than this, the answer isn't shown any more. */
const SHOWN_WITHIN_MS = 60_000;

/** An answer on its way to the door's page, where it is shown once. */
interface UnshownAnswer {
  eventId: string;
  answer: PassAnswer;
  at: number;
}

interface ScanAnswers {
  latest: UnshownAnswer | null;
  /** How many passes this phone has begun to check. */
  checksBegun: number;
}

export const useScanAnswer = createStoreUntil<ScanAnswers>('signOut')(() => ({latest: null, checksBegun: 0}));

/** Checks a scan. The answer goes to the door's page, even if the officer has opened another page. */
export async function submitScan(door: {orgId: string; eventId: string; title: string}, scan: Scan) {
  const {orgId, eventId, title} = door;
  const officer = currentOwner();
  useScanAnswer.setState(({checksBegun}) => ({checksBegun: checksBegun + 1}));
  const answer = await accredit(orgId, eventId, scan, title).catch(
    (failure): PassAnswer => ({
      outcome: 'INVALID',
      message: messageOf(failure, 'Refused'),
      delegate: null,
      passes: [],
    }),
  );
  if (isCurrentOwner(officer)) {
    useScanAnswer.setState({latest: {eventId, answer, at: performance.now()}});
  }
  return answer;
}

/** Returns a new answer for the door's page, or null. Each answer is returned once. */
export function takeAnswer(eventId: string): PassAnswer | null {
  const {latest} = useScanAnswer.getState();
  if (latest?.eventId !== eventId) return null;
  useScanAnswer.setState({latest: null});
  if (performance.now() - latest.at > SHOWN_WITHIN_MS) return null;
  return latest.answer;
}

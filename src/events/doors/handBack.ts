import {create} from 'zustand';
import {messageOf} from '../../core/api/ApiError';
import {isStillTheirs, type WorkOwner, whoseWork} from '../../core/session/WorkOwner';
import {accredit, type PassAnswer, type Scan, showedAnswer} from './accredit';

const SHOWN_WITHIN_MS = 60_000;

/** An answer on its way to the door's page. It is shown there once, and not to another officer. */
interface HandedBack {
  eventId: string;
  answer: PassAnswer;
  at: number;
  officer: WorkOwner;
}

export const useScanHandBack = create<{latest: HandedBack | null}>()(() => ({latest: null}));

/** Has a scan judged. Its answer goes to the door's page, whichever page the officer sees by then. */
export async function judge(door: {orgId: string; eventId: string; title: string}, scan: Scan) {
  const {orgId, eventId, title} = door;
  const officer = whoseWork();
  const answer = await accredit(orgId, eventId, scan, title).catch(
    (failure): PassAnswer => ({
      outcome: 'INVALID',
      message: messageOf(failure, 'Refused'),
      delegate: null,
      passes: [],
    }),
  );
  useScanHandBack.setState({latest: {eventId, answer, at: performance.now(), officer}});
  return answer;
}

/** What the door's page shows now, if there is anything new for it. */
export function takeAnswer(eventId: string): PassAnswer | null {
  const {latest} = useScanHandBack.getState();
  if (latest?.eventId !== eventId) return null;
  useScanHandBack.setState({latest: null});
  if (performance.now() - latest.at > SHOWN_WITHIN_MS || !isStillTheirs(latest.officer)) return null;
  void showedAnswer(eventId, latest.answer);
  return latest.answer;
}

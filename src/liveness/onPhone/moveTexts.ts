import {type TextKey, tr} from '../../i18n';
import type {Challenge} from '../engine/challenges';
import type {EngineStatus, EngineView, RestartReason} from '../engine/records';
import '../../identity/texts/selfie';
import '../texts/moves';

interface MoveTexts {
  title: TextKey;
  body: TextKey;
  spoken: TextKey;
  chip: TextKey;
  /** The status line before the move, during it, and when the head goes the wrong way. */
  now: TextKey;
  turning: TextKey;
  otherWay: TextKey;
}

export const MOVES: Record<Challenge, MoveTexts> = {
  LEFT: {
    title: 'liveness.title.left',
    body: 'liveness.body.turn',
    spoken: 'liveness.spoken.left',
    chip: 'liveness.chip.left',
    now: 'liveness.now.left',
    turning: 'liveness.turning.left',
    otherWay: 'liveness.otherWay.left',
  },
  RIGHT: {
    title: 'liveness.title.right',
    body: 'liveness.body.turn',
    spoken: 'liveness.spoken.right',
    chip: 'liveness.chip.right',
    now: 'liveness.now.right',
    turning: 'liveness.turning.right',
    otherWay: 'liveness.otherWay.right',
  },
  UP: {
    title: 'liveness.title.up',
    body: 'liveness.body.up',
    spoken: 'liveness.spoken.up',
    chip: 'liveness.chip.up',
    now: 'liveness.title.up',
    turning: 'liveness.turning.up',
    otherWay: 'liveness.otherWay.up',
  },
  DOWN: {
    title: 'liveness.title.down',
    body: 'liveness.body.down',
    spoken: 'liveness.spoken.down',
    chip: 'liveness.chip.down',
    now: 'liveness.title.down',
    turning: 'liveness.turning.down',
    otherWay: 'liveness.otherWay.down',
  },
  BLINK: {
    title: 'liveness.title.blink',
    body: 'liveness.body.blink',
    spoken: 'liveness.spoken.blink',
    chip: 'liveness.chip.blink',
    now: 'liveness.title.blink',
    turning: 'liveness.status.keepGoing',
    otherWay: 'liveness.otherWay',
  },
};

/** The statuses whose words don't depend on the move. */
const STATUSES: Record<Exclude<EngineStatus, 'turn' | 'turning' | 'otherWay'>, TextKey> = {
  noFace: 'liveness.status.noFace',
  manyFaces: 'liveness.status.manyFaces',
  tooFar: 'liveness.status.tooFar',
  tooClose: 'liveness.status.tooClose',
  faceFound: 'liveness.status.faceFound',
  lookStraight: 'liveness.status.lookStraight',
  holdStill: 'liveness.status.holdStill',
  startingRecording: 'liveness.status.startingRecording',
  holdIt: 'liveness.status.holdIt',
  backToMiddle: 'liveness.status.backToMiddle',
  levelHead: 'liveness.status.levelHead',
  faceScreen: 'liveness.status.faceScreen',
  openEyes: 'liveness.status.openEyes',
  closeEyes: 'liveness.status.closeEyes',
  keepClosed: 'liveness.status.keepClosed',
  nowOpen: 'liveness.status.nowOpen',
  holdOpen: 'liveness.status.holdOpen',
  eyesUnclear: 'liveness.status.eyesUnclear',
  monitoring: 'liveness.status.monitoring',
  expired: 'liveness.status.expired',
  finished: 'liveness.status.finished',
};

export const spokenName = (challenge: Challenge) => tr(MOVES[challenge].spoken);

export function statusText(view: EngineView | null): string {
  if (!view) return tr('liveness.status.startingCamera');
  const {status, current, justPassed, fill} = view;
  if (justPassed && current) return tr('liveness.status.doneNow', {move: spokenName(current)});
  const move = current && MOVES[current];
  switch (status) {
    case 'turn':
      return tr(move?.now ?? 'liveness.status.getReady');
    case 'turning':
      return move ? `${tr(move.turning)} · ${Math.round(fill * 100)}%` : tr('liveness.status.keepGoing');
    case 'otherWay':
      return tr(move?.otherWay ?? 'liveness.otherWay');
    default:
      return tr(STATUSES[status]);
  }
}

const RESTART_COPY: Record<RestartReason, [title: TextKey, body: TextKey]> = {
  faceLost: ['liveness.restart.faceLost.title', 'liveness.restart.again'],
  trackingChanged: ['liveness.restart.tracking.title', 'liveness.restart.again'],
  multipleFaces: ['liveness.status.manyFaces', 'liveness.restart.many.body'],
};

export function restartText(reason: RestartReason): string {
  const [title, body] = RESTART_COPY[reason];
  return `${tr(title)}. ${tr(body)}`;
}

/** One value for each side of a card. */
export interface CardSides<Of = string> {
  front: Of;
  back: Of;
}
export type CardSide = keyof CardSides;
/** The address of each side's photo, null until it is taken. A new photo always has a new address. */
export type CardPhotos = CardSides<string | null>;

/** Which side of her card the member photographs or looks at, and the photos taken so far. */
export interface CaptureState {
  side: CardSide;
  photos: CardPhotos;
  /** Above 0 while the member turns her card over. */
  secondsToTurn: number;
  /**
   * The side that the member last had to hold before the camera; null if she may have turned her card since. If it isn't
   * the side that is next, the camera must wait until she has turned it, or it would photograph the wrong side at once.
   */
  heldSide: CardSide | null;
}

export const SECONDS_TO_TURN_OVER = 5;
export const NO_PHOTOS: CaptureState = {
  side: 'front',
  photos: {front: null, back: null},
  secondsToTurn: 0,
  heldSide: 'front',
};

const hasPhoto = ({front, back}: CardPhotos) => front !== null || back !== null;

/** Adds a photo. If it shows the front and the back is missing, the member gets some seconds to turn her card over. */
export function addPhoto(state: CaptureState, side: CardSide, photo: string): CaptureState {
  const photos = {...state.photos, [side]: photo};
  const mustTurn = side === 'front' && photos.back === null;
  return {
    ...state,
    photos,
    secondsToTurn: mustTurn ? SECONDS_TO_TURN_OVER : state.secondsToTurn,
    heldSide: side,
  };
}

/** Takes one second off the countdown. When it ends, the back is next. */
export function countDown(state: CaptureState): CaptureState {
  if (state.secondsToTurn === 0) return state;
  return state.secondsToTurn === 1 ? turnToBack(state) : {...state, secondsToTurn: state.secondsToTurn - 1};
}

export const turnToBack = (state: CaptureState): CaptureState => ({
  ...state,
  side: 'back',
  secondsToTurn: 0,
  heldSide: 'back',
});

/** Ends the wait for the member to turn her card to the side in view. */
export const holdSide = (state: CaptureState): CaptureState => ({...state, heldSide: state.side});

/** While the member is away from the camera, she may turn her card, for example for her selfie. */
export const leaveCamera = (state: CaptureState): CaptureState =>
  hasPhoto(state.photos) ? {...state, heldSide: null} : state;

export const stopCountdown = (state: CaptureState): CaptureState => ({...state, secondsToTurn: 0});

/** Shows a side. As long as there is no photo, only the front can be shown: it is always photographed first. */
export function showSide(state: CaptureState, side: CardSide): CaptureState {
  if (!hasPhoto(state.photos)) return state;
  // Until the back is photographed, nobody knows whether the member has turned her card.
  const isKnown = side === state.side || state.photos.back !== null;
  return {...state, side, heldSide: isKnown ? state.heldSide : null};
}

/** Removes the photos of these sides, and shows the first of them again. */
export function removePhotos(state: CaptureState, sides: readonly [CardSide, ...CardSide[]]): CaptureState {
  const photos = {...state.photos};
  for (const side of sides) photos[side] = null;
  // During the countdown, she may have turned her card already.
  const heldSide = state.secondsToTurn > 0 ? 'back' : state.heldSide;
  return {side: hasPhoto(photos) ? sides[0] : 'front', photos, secondsToTurn: 0, heldSide};
}

/**
 * The phone's reader for chips. A browser reads at most simple tags by it; a card's chip, which wants to be talked
 * to, is out of a page's reach. So this one says that there is no reader, and the app takes the way that it has
 * for that.
 */
export const Nfc = {
  isSupported: async (): Promise<boolean> => false,
  start: async (): Promise<void> => {},
  isEnabled: async (): Promise<boolean> => false,
  openSettings: (): Promise<void> => outOfReach(),
  /** Waits until a card is held to the phone; the prompt is shown meanwhile. */
  requestCard: (_prompt: string): Promise<void> => outOfReach(),
  /** Sends bytes to the card and gives its answer. */
  transceive: (_bytes: number[]): Promise<number[]> => outOfReach(),
  /** Ends the wait for a card, or lets go of the one that is there. */
  release: async (): Promise<void> => {},
};

const outOfReach = () => Promise.reject(new Error('Chips are out of a browser’s reach.'));

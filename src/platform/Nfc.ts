/**
 * Stands in for the phone's NFC reader. A browser reads at most simple tags, but can't exchange commands with a card's
 * chip. So this says that there is no reader, and the app does without the chip.
 */
export const Nfc = {
  isSupported: async (): Promise<boolean> => false,
  start: async (): Promise<void> => {},
  isEnabled: async (): Promise<boolean> => false,
  openSettings: (): Promise<void> => unsupported(),
  /** Shows the prompt and waits until a card is held to the phone. */
  requestCard: (_prompt: string): Promise<void> => unsupported(),
  /** Sends bytes to the card and returns its answer. */
  transceive: (_bytes: number[]): Promise<number[]> => unsupported(),
  /** Stops waiting for a card, or disconnects from it. */
  release: async (): Promise<void> => {},
};

const unsupported = () => Promise.reject(new Error('Chips are out of a browser’s reach.'));

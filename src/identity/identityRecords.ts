/** The outcome of the liveness check. */
export interface LivenessResult {
  passed: true;
  challenges: number;
  completedAt: string;
  score: number;
  /** Only from the check that runs on the phone. */
  pipeline?: 'v3';
  voiceMethod?: string;
  recordingQueued?: boolean;
}

/** The fingerprint step: set up on this phone, or left to an officer. */
export type FingerprintResult =
  | {
      enrolled: true;
      outcome: 'set_up';
      keyId: string;
      sensorType: 'fingerprint';
      enrolledAt: string;
      attestationId: string;
    }
  | {enrolled: false; outcome: 'officer_fallback'; reason: string; at: string};

/** A read of the card's chip. The read itself stays with the screen that made it. */
export interface ChipSummary {
  readAt: string;
  bacAuthenticated: boolean;
  photoRead: boolean;
  readTimeMs: number;
}

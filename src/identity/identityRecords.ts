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

export type UploadKind =
  | 'doc-front'
  | 'doc-back'
  | 'doc-step'
  | 'selfie'
  | 'selfie-step'
  | 'liveness-video'
  | 'liveness-step'
  | 'fingerprint-step';

/** Something of a check that must reach the server, as it is kept until it has. */
export interface UnsentUpload {
  /** The photo or recording. */
  file?: string;
  /** What a step's record says. */
  data?: object;
}
export type UnsentUploads = Partial<Record<UploadKind, UnsentUpload>>;

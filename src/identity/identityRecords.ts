/** The outcome of the liveness check. */
export interface LivenessResult {
  passed: true;
  challenges: number;
  completedAt: string;
  score: number;
  /** Set only by the check that runs on the phone. */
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

/** A summary of a read of the card's chip. The data itself is never stored. */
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

/** A file or a step's record that must reach the server, and is kept until then. */
export interface UnsentUpload {
  /** The photo or recording. */
  file?: string;
  /** The content of a step's record. */
  data?: object;
}
export type UnsentUploads = Partial<Record<UploadKind, UnsentUpload>>;

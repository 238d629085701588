import {
  asDateTime,
  asFlag,
  asRecord,
  asText,
  type ReadAs,
  readKeepingUnknown,
  recordOf,
  recordOrNull,
  textOrNull,
} from '../readers';

const FIELDS = {
  fullName: textOrNull,
  email: textOrNull,
  phone: textOrNull,
  role: textOrNull,
  userType: textOrNull,
  memberRole: textOrNull,
  kycStatus: textOrNull,
  verificationLevel: textOrNull,
  organizationId: textOrNull,
  organizationName: textOrNull,
  organization: recordOf({
    name: textOrNull,
    logoUrl: textOrNull,
    type: textOrNull,
    brand: recordOf({primary: textOrNull, secondary: textOrNull}),
  }),
  branch: recordOf({name: textOrNull}),
  memberNumber: textOrNull,
  voterId: textOrNull,
  nationalId: textOrNull,
  serialNumber: textOrNull,
  documentType: textOrNull,
  documentFrontUrl: textOrNull,
  documentBackUrl: textOrNull,
  mrzVerified: asFlag,
  dateOfBirth: asDateTime,
  dateOfExpiry: asDateTime,
  gender: textOrNull,
  nationality: textOrNull,
  county: textOrNull,
  subCounty: textOrNull,
  constituency: textOrNull,
  ward: textOrNull,
  pollingStation: textOrNull,
  joinedOrgAt: asDateTime,
  kycSubmittedAt: asDateTime,
  kycVerifiedAt: asDateTime,
  createdAt: asDateTime,
  preferredLanguage: textOrNull,
  /** How well the phone and the server agreed on the member's card when she registered. */
  scanAgreement: recordOrNull,
};

/** The member, as the profile endpoint and the sign-in response describe her. Fields that the app doesn't know are kept. */
export interface UserProfile extends ReadAs<typeof FIELDS> {
  id: string;
}

/** Reads a profile, and returns null for one without an id. */
export function readProfile(answer: unknown): UserProfile | null {
  const id = asText(asRecord(answer).id);
  return id ? {...readKeepingUnknown(answer, FIELDS), id} : null;
}

type WithIdentity = Pick<UserProfile, 'kycStatus'> | null;

/** "VERIFIED" and "APPROVED" both say that the member's identity is verified. */
export const isVerified = (user: WithIdentity) =>
  user?.kycStatus === 'VERIFIED' || user?.kycStatus === 'APPROVED';

/** True while the member has sent everything and waits for the decision. */
export const isInReview = (user: WithIdentity) =>
  user?.kycStatus === 'PENDING_REVIEW' || user?.kycStatus === 'PENDING';

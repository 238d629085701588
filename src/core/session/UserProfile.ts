/** The member as the profile endpoint and the sign-in answer give her. Fields the app doesn't know are carried along. */
export interface UserProfile {
  id: string;
  fullName?: string;
  email?: string;
  phone?: string;
  role?: string;
  userType?: string;
  memberRole?: string;
  kycStatus?: string;
  verificationLevel?: string;
  organizationId?: string;
  organizationName?: string;
  organization?: {name?: string; logoUrl?: string; brand?: unknown; type?: string} | null;
  branch?: {name?: string} | null;
  memberNumber?: string | number;
  voterId?: string | number;
  nationalId?: string;
  serialNumber?: string;
  documentType?: string;
  documentFrontUrl?: string;
  documentBackUrl?: string;
  mrzVerified?: boolean;
  dateOfBirth?: string;
  dateOfExpiry?: string;
  gender?: string;
  nationality?: string;
  county?: string;
  subCounty?: string;
  constituency?: string;
  ward?: string;
  pollingStation?: string;
  joinedOrgAt?: string;
  kycSubmittedAt?: string;
  kycVerifiedAt?: string;
  createdAt?: string;
  preferredLanguage?: string;
  scanAgreement?: unknown;
  [field: string]: unknown;
}

/** "VERIFIED" and "APPROVED" both say that the member's identity is verified. */
export const isVerified = (user: UserProfile | null) =>
  user?.kycStatus === 'VERIFIED' || user?.kycStatus === 'APPROVED';

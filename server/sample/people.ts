import type {UserProfile} from '../../src/core/session/UserProfile';
import {sampleCardUrl} from '../files';
import {type Member, membershipIn} from '../members';
import {mbuyu} from './organisations';

/** The sample members share one PIN and one password, so that nobody needs to look them up twice. */
export const SAMPLE_PIN = '2638';
const SAMPLE_PASSWORD = 'Practice1';

interface Person extends Partial<Omit<Member, 'profile'>> {
  /** What a developer can try as this member. */
  about: string;
  profile: Partial<UserProfile> & {fullName: string};
}

const verified = {
  kycStatus: 'VERIFIED',
  verificationLevel: 'ENHANCED',
  kycSubmittedAt: '2026-03-03T08:12:00.000Z',
  kycVerifiedAt: '2026-03-05T13:40:00.000Z',
  documentType: 'NATIONAL_ID',
  mrzVerified: true,
};
const westlands = {
  county: 'Nairobi City',
  constituency: 'Westlands',
  subCounty: 'Westlands',
  ward: 'Kangemi',
  pollingStation: 'Kangemi Social Hall, stream 2',
  branch: {name: 'Westlands'},
};
const kisumu = {
  county: 'Kisumu',
  constituency: 'Kisumu Central',
  subCounty: 'Kisumu Central',
  ward: 'Kondele',
  pollingStation: 'Kondele Primary School, stream 1',
  branch: {name: 'Kisumu Central'},
};
const officer = (fullName: string, role: string) => ({
  fullName,
  role,
  memberRole: role,
  ...verified,
  ...westlands,
});

/** Everybody is invented. The first is a plain verified member; the others each differ in one thing. */
const people = {
  amina: {
    about: 'Verified member',
    profile: {fullName: 'Amina Wekesa Barasa', gender: 'FEMALE', ...verified, ...westlands},
  },
  brian: {about: 'Not verified yet', profile: {fullName: 'Brian Otieno Mutua', gender: 'MALE', ...kisumu}},
  chebet: {
    about: 'Identity in review',
    profile: {
      fullName: 'Chebet Njeri Kiplagat',
      gender: 'FEMALE',
      kycStatus: 'PENDING_REVIEW',
      kycSubmittedAt: '2026-09-14T10:05:00.000Z',
      ...kisumu,
    },
  },
  daudi: {
    about: 'Identity not accepted',
    profile: {
      fullName: 'Daudi Mwakio Mghanga',
      gender: 'MALE',
      kycStatus: 'REJECTED',
      kycSubmittedAt: '2026-08-20T07:30:00.000Z',
      ...kisumu,
    },
  },
  esther: {
    about: 'Verified member who uses Swahili',
    profile: {
      fullName: 'Esther Moraa Nyaboke',
      gender: 'FEMALE',
      ...verified,
      kycStatus: 'APPROVED',
      preferredLanguage: 'sw',
      ...kisumu,
    },
  },
  farah: {
    about: 'Has no PIN yet: signs in with e-mail and password',
    pin: null,
    profile: {fullName: 'Farah Noor Abdi', gender: 'MALE', ...verified, ...westlands},
  },
  grace: {
    about: 'Has no e-mail address: signs in with phone and PIN',
    password: null,
    profile: {fullName: 'Grace Atieno Owuor', gender: 'FEMALE', email: undefined, ...verified, ...kisumu},
  },
  hamisi: {
    about: 'Belongs to no organisation',
    profile: {
      fullName: 'Hamisi Juma Mwinyi',
      gender: 'MALE',
      organizationId: undefined,
      organizationName: undefined,
      organization: undefined,
      memberNumber: undefined,
      voterId: undefined,
      memberRole: undefined,
      joinedOrgAt: undefined,
    },
  },
  imani: {about: 'Has agreed to nothing yet', profile: {fullName: 'Imani Wanjala Simiyu', ...westlands}},
  juma: {about: 'Suspended', state: 'SUSPENDED', profile: {fullName: 'Juma Kazungu Charo', ...kisumu}},
  khadija: {about: 'Administrator', profile: officer('Khadija Salim Omar', 'ORG_ADMIN')},
  lekishon: {about: 'Returning officer', profile: officer('Lekishon Ole Sankale', 'RETURNING_OFFICER')},
  muthoni: {about: 'Presiding officer', profile: officer('Muthoni Kariuki Gathoni', 'PRESIDING_OFFICER')},
  nekesa: {about: 'Election clerk', profile: officer('Nekesa Wafula Naliaka', 'ELECTION_CLERK')},
  omondi: {about: 'Party agent', profile: officer('Omondi Ochieng Odera', 'AGENT')},
  pendo: {about: 'Election commissioner', profile: officer('Pendo Mwende Musyoka', 'ELECTION_COMMISSIONER')},
  rehema: {about: 'Campaign manager', profile: officer('Rehema Chao Mwadime', 'CAMPAIGN_MANAGER')},
  saitoti: {about: 'Observer', profile: officer('Saitoti Lemayian Naserian', 'OBSERVER')},
  tabitha: {about: 'Auditor', profile: officer('Tabitha Jepkosgei Rono', 'AUDITOR')},
  wambui: {about: 'Trustee', profile: officer('Wambui Gitau Nyokabi', 'TRUSTEE')},
  zawadi: {
    about: 'Staff of the platform: signs in with e-mail and password',
    pin: null,
    profile: {...officer('Zawadi Mumbua Kilonzo', 'PLATFORM_SUPPORT'), userType: 'PLATFORM_STAFF'},
  },
} satisfies Record<string, Person>;

export type SampleName = keyof typeof people;
const names = Object.keys(people) as SampleName[];

const numbered = (name: SampleName) => String(names.indexOf(name) + 1).padStart(3, '0');
export const sampleId = (name: SampleName) => `5a3b1e00-0000-4000-8000-000000000${numbered(name)}`;
/** What a developer can try as each sample member, by her id. */
export const aboutSample = Object.fromEntries(names.map(name => [sampleId(name), people[name].about]));

function sampleMember(name: SampleName): Member {
  const {about: _, profile, ...account}: Person = people[name];
  const number = numbered(name);
  const [first, last] = profile.fullName.toLowerCase().split(' ');
  return {
    pin: SAMPLE_PIN,
    password: SAMPLE_PASSWORD,
    state: 'ACTIVE',
    deletedAt: null,
    ...account,
    profile: {
      id: sampleId(name),
      email: `${first}.${last}@example.org`,
      // No real subscriber has a number with these zeros.
      phone: `+254700000${number}`,
      ...membershipIn(mbuyu),
      verificationLevel: 'NONE',
      memberNumber: `MA-2026-00${number}`,
      voterId: `V-100${number}`,
      nationalId: `90000${number}`,
      serialNumber: `900000${number}`,
      dateOfBirth: '1991-04-17',
      dateOfExpiry: '2034-04-16',
      nationality: 'Kenyan',
      joinedOrgAt: '2026-02-11T09:00:00.000Z',
      createdAt: '2026-02-11T08:45:00.000Z',
      preferredLanguage: 'en',
      ...(profile.kycVerifiedAt && {documentFrontUrl: sampleCardUrl(sampleId(name))}),
      ...profile,
    },
  };
}

export const sampleMembers = () => names.map(sampleMember);

/** Organisations as registration lists them. All are invented. */
export interface Organisation {
  id: string;
  name: string;
  shortName: string;
  slug: string;
  type: string;
  status: 'ACTIVE' | 'PENDING_VERIFICATION' | 'SUSPENDED';
  logoUrl: string | null;
  brand: {primary: string; secondary: string};
  /** True if an app built for this organisation shows the organisation's colours. */
  whiteLabel: boolean;
  /** True if new members can sign in only after the organisation has let them in. */
  approvesMembers: boolean;
}

const organisation = (
  number: number,
  name: string,
  slug: string,
  more: Partial<Organisation> = {},
): Organisation => ({
  id: `0f000000-0000-4000-8000-${String(number).padStart(12, '0')}`,
  name,
  shortName: name.split(' ')[0]!,
  slug,
  type: 'POLITICAL_PARTY',
  status: 'ACTIVE',
  logoUrl: null,
  brand: {primary: '#1F6F54', secondary: '#F4B400'},
  whiteLabel: false,
  approvesMembers: false,
  ...more,
});

/** The party that the sample members belong to. */
export const mbuyu = organisation(1, 'Mbuyu Alliance', 'mbuyu', {
  logoUrl: '/public/organizations/mbuyu/logo.svg',
  whiteLabel: true,
});

export const sampleOrganisations = () =>
  structuredClone([
    mbuyu,
    organisation(2, 'Korongo Democratic Movement', 'korongo', {approvesMembers: true}),
    organisation(3, 'Tumaini Teachers Sacco', 'tumaini-sacco', {type: 'SACCO'}),
    organisation(4, 'Ziwa Boda Boda Riders', 'ziwa-riders', {
      type: 'ASSOCIATION',
      status: 'PENDING_VERIFICATION',
    }),
    organisation(5, 'Mawingu Residents', 'mawingu', {type: 'ASSOCIATION', status: 'SUSPENDED'}),
  ]);

import type {MemberScreen, ScreenName} from './routes';

/** The routes of each stack, in their order; a stack opens with its first. */
const electionScreens = [
  'ElectionDetail',
  'CommandCenter',
  'ReVerification',
  'ReVerifyDocument',
  'Voting',
  'Receipts',
] as const satisfies ScreenName[];

const agentScreens = [
  'AgentHome',
  'AgentPost',
  'AgentTraining',
  'AgentCheckIn',
  'AgentTurnout',
  'AgentForms',
  'AgentFormCamera',
  'AgentForm',
  'AgentIncidents',
  'AgentIncidentNew',
  'AgentMediaCamera',
  'AgentIncident',
  'AgentSending',
] as const satisfies ScreenName[];

const canvassScreens = [
  'CanvassHome',
  'CanvassList',
  'CanvassDoor',
  'CanvassSending',
] as const satisfies ScreenName[];

const eventsScreens = [
  'EventsList',
  'EventOne',
  'EventPass',
  'DoorList',
  'Door',
  'DoorScan',
  'MyShifts',
  'VolunteerSignUp',
  'TeamShifts',
] as const satisfies ScreenName[];

/** What each of the four tabs can open besides its own screens. */
export const sharedScreens = (givingInApp: boolean): MemberScreen[] => [
  'Messages',
  'SupportTickets',
  'Conversation',
  'NewMessage',
  'ChatStaff',
  'ChatCompose',
  'ChatInfo',
  'TicketDetail',
  'NewTicket',
  ...(givingInApp ? (['Give'] as const) : []),
  ...agentScreens,
  ...canvassScreens,
  ...eventsScreens,
];

export const TAB_SCREENS = {
  Home: ['Dashboard', ...electionScreens],
  Elections: ['ElectionsList', ...electionScreens],
  Identity: [
    'KYCHome',
    'VerificationStatus',
    'DocumentCapture',
    'SelfieCapture',
    'Liveness',
    'FingerprintCapture',
    'KYCResult',
    'NFCChip',
  ],
  Profile: ['SettingsMain', 'PersonalInfo', 'Receipts', 'DeleteAccount', 'ChangePin', 'MyData'],
} as const satisfies Record<string, ScreenName[]>;

export const AUTH_SCREENS = [
  'Login',
  'Register',
  'ForgotPassword',
  'ForgotPin',
] as const satisfies ScreenName[];

/** The identity steps without the tab bar. */
export const KYC_SCREENS = [
  'KYCHome',
  'DocumentCapture',
  'SelfieCapture',
  'Liveness',
  'NFCChip',
  'FingerprintCapture',
  'KYCResult',
] as const satisfies ScreenName[];

export const STATION_SCREENS = [
  'StationEntry',
  'StationScan',
  'StationHome',
  'StationMember',
  'StationCheck',
  'DocumentCapture',
  'SelfieCapture',
  'Liveness',
  'FingerprintCapture',
  'StationVoteElection',
  'StationVoteCapture',
  'StationHandover',
  'StationBallot',
] as const satisfies ScreenName[];

/** Screens that use the whole phone: the tab bar hides for them. */
export const FULL_SCREEN_ROUTES: ReadonlySet<string> = new Set<ScreenName>([
  'DocumentCapture',
  'SelfieCapture',
  'Liveness',
  'FingerprintCapture',
  'NFCChip',
  'ReVerification',
  'ReVerifyDocument',
  'Voting',
  'Conversation',
  'NewMessage',
  'ChatCompose',
  'ChatInfo',
  'TicketDetail',
  'NewTicket',
  'Give',
  'DeleteAccount',
  'AgentFormCamera',
  'AgentMediaCamera',
  'DoorScan',
]);

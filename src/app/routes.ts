import type {NavigatorScreenParams} from '@react-navigation/native';
import type {StationMemberHit} from '../station/records';
import type {StationConfirmation} from '../station/stationRules';

/**
 * Every route of the app with what its screen reads. Screens reach one another only by these names, so
 * the names and parameters are a contract between the features.
 */
interface HomeRoutes {
  Dashboard: undefined;
}

interface ElectionsRoutes {
  ElectionsList: undefined;
}

/** The screens of an election, in both the Home and the Elections tab. */
interface ElectionRoutes {
  ElectionDetail: {id: string};
  CommandCenter: {electionId: string; title?: string};
  ReVerification: {electionId: string};
  ReVerifyDocument: {electionId: string; reAuthToken: string};
  Voting: {electionId: string; reAuthToken: string};
  Receipts: undefined;
}

interface IdentityRoutes {
  KYCHome: undefined;
  VerificationStatus: undefined;
  DocumentCapture: {rescan?: boolean} | undefined;
  SelfieCapture: undefined;
  Liveness: {redo?: boolean} | undefined;
  FingerprintCapture: undefined;
  KYCResult: undefined;
  NFCChip:
    | {
        mrzData?: {documentNumber: string; otherNumber?: string; dateOfBirth: string; expiryDate: string};
      }
    | undefined;
}

interface ProfileRoutes {
  SettingsMain: undefined;
  PersonalInfo: undefined;
  DeleteAccount: undefined;
  ChangePin: undefined;
  MyData: undefined;
}

/** Screens that open inside the tab from which they were opened, whichever it is. */
interface SharedRoutes {
  Messages: {tab?: 'tickets' | 'messages'} | undefined;
  SupportTickets: undefined;
  Conversation: {id: string};
  NewMessage: {subject?: string} | undefined;
  ChatStaff: undefined;
  ChatCompose: {kind?: 'DIRECT' | 'ANNOUNCEMENT' | 'GROUP'} | undefined;
  ChatInfo: {id: string};
  TicketDetail: {id: string};
  NewTicket: undefined;
  Give: {appealId?: string} | undefined;
  AgentHome: undefined;
  AgentPost: undefined;
  AgentTraining: undefined;
  AgentCheckIn: undefined;
  AgentTurnout: undefined;
  AgentForms: undefined;
  AgentFormCamera: {race: string; postingId?: string};
  AgentForm: {race: string; postingId?: string; jobId?: string; formId?: string};
  AgentIncidents: undefined;
  AgentIncidentNew: undefined;
  AgentMediaCamera: undefined;
  AgentIncident: {incidentId: string};
  AgentSending: undefined;
  CanvassHome: undefined;
  CanvassList: {listId: string};
  CanvassDoor: {listId: string; doorId: string};
  CanvassSending: undefined;
  EventsList: undefined;
  EventOne: {eventId: string};
  EventPass: {eventId: string};
  DoorList: undefined;
  Door: {eventId: string; title: string};
  DoorScan: {eventId: string; title: string};
  MyShifts: undefined;
  VolunteerSignUp: undefined;
  TeamShifts: undefined;
}

export interface AuthRoutes {
  Login: {method?: 'pin' | 'email'; phone?: string; email?: string} | undefined;
  Register: undefined;
  ForgotPassword: {email?: string} | undefined;
  ForgotPin: {phone?: string} | undefined;
}

interface StationRoutes {
  StationEntry: undefined;
  StationScan: undefined;
  StationHome: undefined;
  StationMember: {member: StationMemberHit; purpose?: 'vote' | 'check'};
  StationCheck: undefined;
  StationVoteElection: {member: StationMemberHit; confirmation: StationConfirmation};
  StationVoteCapture: {kind: 'id' | 'face'};
  StationHandover: undefined;
  StationBallot: {electionId: string; station: true};
}

export type ScreenRoutes = HomeRoutes &
  ElectionsRoutes &
  ElectionRoutes &
  IdentityRoutes &
  ProfileRoutes &
  SharedRoutes &
  AuthRoutes &
  StationRoutes;

export type ScreenName = keyof ScreenRoutes;
/** What a signed-in member can open. */
export type MemberScreen = Exclude<ScreenName, keyof AuthRoutes>;

export type TabRoutes = {
  Home: NavigatorScreenParams<HomeRoutes & ElectionRoutes & SharedRoutes> | undefined;
  Elections: NavigatorScreenParams<ElectionsRoutes & ElectionRoutes & SharedRoutes> | undefined;
  Identity: NavigatorScreenParams<IdentityRoutes & SharedRoutes> | undefined;
  Profile: NavigatorScreenParams<ProfileRoutes & {Receipts: undefined} & SharedRoutes> | undefined;
};

export type RootRoutes = {
  Main: NavigatorScreenParams<TabRoutes> | undefined;
  KYCFlow: NavigatorScreenParams<IdentityRoutes> | undefined;
  Station: NavigatorScreenParams<StationRoutes & IdentityRoutes> | undefined;
  Auth: NavigatorScreenParams<AuthRoutes> | undefined;
};

declare global {
  namespace ReactNavigation {
    // Lets useNavigation() check every name and its parameters, wherever a screen stands.
    interface RootParamList extends ScreenRoutes, TabRoutes, RootRoutes {}
  }
}

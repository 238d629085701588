import type {ComponentType} from 'react';
import type {ChipAccessData} from '../identity/chip/accessKeys';
import type {StationMemberHit} from '../station/records';
import type {StationConfirmation} from '../station/stationRules';

/**
 * The table of screens. Each line has the screen's name and the function that loads its code when the screen is first
 * shown. The type of that function's parameter says with which parameters the screen opens. The group to which a line
 * belongs decides where the screen opens. Screens for people who aren't signed in are in `signedOut.ts`.
 *
 *     EventOne: (_: {eventId: string}) => import('../events/EventOneScreen').then(events => events.EventOneScreen),
 *
 * Screens open one another only by these names: `navigate('EventOne', {eventId})` opens this one, where
 * `useParams('EventOne')` returns the id.
 */
export interface ScreenLoader {
  (...params: never[]): Promise<ComponentType>;
  isFullScreen?: true;
}

/** Marks a screen that uses the whole phone: the tab bar is hidden. */
const fullScreen = <Loader extends object>(load: Loader) =>
  Object.assign(load, {isFullScreen: true} as const);

/** The screens of an election, in both the Home and the Elections tab. */
const electionScreens = {
  ElectionDetail: (_: {id: string}) =>
    import('../elections/detail/ElectionDetailScreen').then(elections => elections.ElectionDetailScreen),
  CommandCenter: (_: {electionId: string; title?: string}) =>
    import('../elections/commandCentre/CommandCenterScreen').then(elections => elections.CommandCenterScreen),
  ReVerification: fullScreen((_: {electionId: string}) =>
    import('../voting/recheck/ReVerificationScreen').then(voting => voting.ReVerificationScreen),
  ),
  ReVerifyDocument: fullScreen((_: {electionId: string; reAuthToken: string}) =>
    import('../voting/recheck/ReVerifyDocumentScreen').then(voting => voting.ReVerifyDocumentScreen),
  ),
  Voting: fullScreen((_: {electionId: string; reAuthToken: string}) =>
    import('../voting/VotingScreen').then(voting => voting.VotingScreen),
  ),
  Receipts: () => import('../voting/receipts/VoteReceiptsScreen').then(voting => voting.VoteReceiptsScreen),
};

/** The identity steps, both in their tab and in a stack above the tabs. */
const identitySteps = {
  KYCHome: () => import('../identity/home/KYCHomeScreen').then(identity => identity.KYCHomeScreen),
  DocumentCapture: fullScreen((_?: {rescan?: boolean}) =>
    import('../identity/document/DocumentCaptureScreen').then(identity => identity.DocumentCaptureScreen),
  ),
  SelfieCapture: fullScreen(() =>
    import('../identity/selfie/SelfieCaptureScreen').then(identity => identity.SelfieCaptureScreen),
  ),
  Liveness: fullScreen((_?: {redo?: boolean}) =>
    import('../liveness/LivenessScreen').then(liveness => liveness.LivenessScreen),
  ),
  NFCChip: fullScreen((_?: {mrzData?: ChipAccessData}) =>
    import('../identity/chip/NFCChipScreen').then(identity => identity.NFCChipScreen),
  ),
  FingerprintCapture: fullScreen(() =>
    import('../identity/fingerprint/FingerprintCaptureScreen').then(
      identity => identity.FingerprintCaptureScreen,
    ),
  ),
  KYCResult: () => import('../identity/result/KYCResultScreen').then(identity => identity.KYCResultScreen),
};

/** Screens that open inside the tab from which they were opened, whichever it is. */
const sharedScreens = {
  Messages: (_?: {tab?: 'tickets' | 'messages'}) =>
    import('../messaging/inbox/InboxScreen').then(messaging => messaging.InboxScreen),
  SupportTickets: () =>
    import('../messaging/support/SupportInbox').then(messaging => messaging.TicketsScreen),
  Conversation: fullScreen((_: {id: string}) =>
    import('../messaging/conversation/ConversationScreen').then(messaging => messaging.ConversationScreen),
  ),
  NewMessage: fullScreen((_?: {subject?: string}) =>
    import('../messaging/compose/DeskMessageScreen').then(messaging => messaging.DeskMessageScreen),
  ),
  ChatStaff: () => import('../messaging/staff/StaffScreen').then(messaging => messaging.StaffScreen),
  ChatCompose: fullScreen((_?: {kind?: 'DIRECT' | 'ANNOUNCEMENT' | 'GROUP'}) =>
    import('../messaging/compose/ComposeScreen').then(messaging => messaging.ComposeScreen),
  ),
  ChatInfo: fullScreen((_: {id: string}) =>
    import('../messaging/details/DetailsScreen').then(messaging => messaging.DetailsScreen),
  ),
  TicketDetail: fullScreen((_: {id: string}) =>
    import('../messaging/tickets/TicketScreen').then(messaging => messaging.TicketScreen),
  ),
  NewTicket: fullScreen(() =>
    import('../messaging/tickets/NewTicketScreen').then(messaging => messaging.NewTicketScreen),
  ),
  Give: fullScreen((_?: {appealId?: string}) =>
    import('../giving/GiveScreen').then(giving => giving.GiveScreen),
  ),
  AgentHome: () => import('../field/agents/home/AgentHomeScreen').then(field => field.AgentHomeScreen),
  AgentPost: () => import('../field/agents/home/AgentPostScreen').then(field => field.AgentPostScreen),
  AgentTraining: () =>
    import('../field/agents/training/AgentTrainingScreen').then(field => field.AgentTrainingScreen),
  AgentCheckIn: () =>
    import('../field/agents/day/AgentCheckInScreen').then(field => field.AgentCheckInScreen),
  AgentTurnout: () =>
    import('../field/agents/day/AgentTurnoutScreen').then(field => field.AgentTurnoutScreen),
  AgentForms: () => import('../field/agents/forms/AgentFormsScreen').then(field => field.AgentFormsScreen),
  AgentFormCamera: fullScreen((_: {race: string; postingId?: string}) =>
    import('../field/agents/forms/AgentFormCameraScreen').then(field => field.AgentFormCameraScreen),
  ),
  AgentForm: (_: {
    race: string;
    postingId?: string;
    jobId?: string;
    formId?: string;
    /** True if the agent's camera gives no picture. */
    withoutPhoto?: boolean;
  }) => import('../field/agents/forms/AgentFormScreen').then(field => field.AgentFormScreen),
  AgentIncidents: () =>
    import('../field/agents/incidents/AgentIncidentsScreen').then(field => field.AgentIncidentsScreen),
  AgentIncidentNew: () =>
    import('../field/agents/incidents/AgentIncidentNewScreen').then(field => field.AgentIncidentNewScreen),
  AgentMediaCamera: fullScreen(() =>
    import('../field/agents/incidents/AgentMediaCameraScreen').then(field => field.AgentMediaCameraScreen),
  ),
  AgentIncident: (_: {incidentId: string}) =>
    import('../field/agents/incidents/AgentIncidentScreen').then(field => field.AgentIncidentScreen),
  AgentSending: () =>
    import('../field/agents/home/AgentSendingScreen').then(field => field.AgentSendingScreen),
  CanvassHome: () => import('../field/canvassing/CanvassHomeScreen').then(field => field.CanvassHomeScreen),
  CanvassList: (_: {listId: string}) =>
    import('../field/canvassing/CanvassListScreen').then(field => field.CanvassListScreen),
  CanvassDoor: (_: {listId: string; doorId: string}) =>
    import('../field/canvassing/CanvassDoorScreen').then(field => field.CanvassDoorScreen),
  CanvassSending: () =>
    import('../field/canvassing/CanvassSendingScreen').then(field => field.CanvassSendingScreen),
  EventsList: () => import('../events/EventsListScreen').then(events => events.EventsListScreen),
  EventOne: (_: {eventId: string}) =>
    import('../events/EventOneScreen').then(events => events.EventOneScreen),
  EventPass: (_: {eventId: string}) =>
    import('../events/EventPassScreen').then(events => events.EventPassScreen),
  DoorList: () => import('../events/doors/DoorListScreen').then(doors => doors.DoorListScreen),
  Door: (_: {eventId: string; title: string}) =>
    import('../events/doors/DoorScreen').then(doors => doors.DoorScreen),
  DoorScan: fullScreen((_: {eventId: string; title: string}) =>
    import('../events/doors/DoorScanScreen').then(doors => doors.DoorScanScreen),
  ),
  MyShifts: () => import('../events/shifts/MyShiftsScreen').then(shifts => shifts.MyShiftsScreen),
  VolunteerSignUp: () =>
    import('../events/shifts/VolunteerSignUpScreen').then(shifts => shifts.VolunteerSignUpScreen),
  TeamShifts: () => import('../events/shifts/TeamShiftsScreen').then(shifts => shifts.TeamShiftsScreen),
};

/** The screens that each tab can open. A tab begins with its first. */
export const tabs = {
  Home: {
    Dashboard: async () => {
      const [home] = await Promise.all([import('../elections/home/DashboardScreen'), import('./homeTiles')]);
      return home.DashboardScreen;
    },
    ...electionScreens,
    ...sharedScreens,
  },
  Elections: {
    ElectionsList: () =>
      import('../elections/list/ElectionsScreen').then(elections => elections.ElectionsScreen),
    ...electionScreens,
    ...sharedScreens,
  },
  Identity: {
    ...identitySteps,
    VerificationStatus: () =>
      import('../identity/status/VerificationStatusScreen').then(
        identity => identity.VerificationStatusScreen,
      ),
    ...sharedScreens,
  },
  Profile: {
    SettingsMain: () => import('../account/SettingsScreen').then(account => account.SettingsScreen),
    PersonalInfo: () => import('../account/ProfileScreen').then(account => account.ProfileScreen),
    Receipts: electionScreens.Receipts,
    DeleteAccount: fullScreen(() =>
      import('../account/DeleteAccountScreen').then(account => account.DeleteAccountScreen),
    ),
    ChangePin: () => import('../account/ChangePinScreen').then(account => account.ChangePinScreen),
    MyData: () => import('../account/MyDataScreen').then(account => account.MyDataScreen),
    ...sharedScreens,
  },
};

/** The stacks that cover the tabs. */
export const stacks = {
  KYCFlow: identitySteps,
  Station: {
    StationEntry: () => import('../station/StationEntryScreen').then(station => station.StationEntryScreen),
    StationScan: () => import('../station/StationScanScreen').then(station => station.StationScanScreen),
    StationHome: () => import('../station/StationHomeScreen').then(station => station.StationHomeScreen),
    StationMember: (_: {member: StationMemberHit; purpose?: 'vote' | 'check'}) =>
      import('../station/StationMemberScreen').then(station => station.StationMemberScreen),
    StationCheck: () => import('../station/StationCheckScreen').then(station => station.StationCheckScreen),
    DocumentCapture: identitySteps.DocumentCapture,
    SelfieCapture: identitySteps.SelfieCapture,
    Liveness: identitySteps.Liveness,
    // At a station, the identity check ends with this page instead of the fingerprint.
    FingerprintCapture: () =>
      import('../station/StationFinishScreen').then(station => station.StationFinishScreen),
    StationVoteElection: (_: {member: StationMemberHit; confirmation: StationConfirmation}) =>
      import('../station/StationVoteElectionScreen').then(station => station.StationVoteElectionScreen),
    StationVoteCapture: (_: {kind: 'id' | 'face'}) =>
      import('../station/StationVoteCaptureScreen').then(station => station.StationVoteCaptureScreen),
    StationHandover: () =>
      import('../station/StationHandoverScreen').then(station => station.StationHandoverScreen),
    StationBallot: (_: {electionId: string; station: true}) =>
      import('../station/StationBallotScreen').then(station => station.StationBallotScreen),
  },
};

/** Every screen by its name. If a station has its own version of a screen, this is the usual one. */
export const screens = {
  ...stacks.Station,
  ...tabs.Home,
  ...tabs.Elections,
  ...tabs.Identity,
  ...tabs.Profile,
};

/** Returns the screens of a tab. A build for the app store has no page for giving. */
export function screensInTab(tab: keyof typeof tabs, givingInApp: boolean): Record<string, ScreenLoader> {
  const {Give, ...others} = tabs[tab];
  return givingInApp ? {...others, Give} : others;
}

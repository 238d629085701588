import type {ComponentType} from 'react';
import type {MemberScreen} from './routes';

type Load = () => Promise<ComponentType>;

/** The screen behind each route, loaded when it's first opened. */
export const screens: Record<MemberScreen, Load> = {
  Dashboard: async () => {
    const [home] = await Promise.all([import('../elections/home/DashboardScreen'), import('./homeTiles')]);
    return home.DashboardScreen;
  },
  AgentHome: () => import('../field/agents/home/AgentHomeScreen').then(field => field.AgentHomeScreen),
  AgentPost: () => import('../field/agents/home/AgentPostScreen').then(field => field.AgentPostScreen),
  AgentSending: () =>
    import('../field/agents/home/AgentSendingScreen').then(field => field.AgentSendingScreen),
  AgentTraining: () =>
    import('../field/agents/training/AgentTrainingScreen').then(field => field.AgentTrainingScreen),
  AgentCheckIn: () =>
    import('../field/agents/day/AgentCheckInScreen').then(field => field.AgentCheckInScreen),
  AgentTurnout: () =>
    import('../field/agents/day/AgentTurnoutScreen').then(field => field.AgentTurnoutScreen),
  AgentForms: () => import('../field/agents/forms/AgentFormsScreen').then(field => field.AgentFormsScreen),
  AgentFormCamera: () =>
    import('../field/agents/forms/AgentFormCameraScreen').then(field => field.AgentFormCameraScreen),
  AgentForm: () => import('../field/agents/forms/AgentFormScreen').then(field => field.AgentFormScreen),
  AgentIncidents: () =>
    import('../field/agents/incidents/AgentIncidentsScreen').then(field => field.AgentIncidentsScreen),
  AgentIncidentNew: () =>
    import('../field/agents/incidents/AgentIncidentNewScreen').then(field => field.AgentIncidentNewScreen),
  AgentMediaCamera: () =>
    import('../field/agents/incidents/AgentMediaCameraScreen').then(field => field.AgentMediaCameraScreen),
  AgentIncident: () =>
    import('../field/agents/incidents/AgentIncidentScreen').then(field => field.AgentIncidentScreen),
  CanvassHome: () => import('../field/canvassing/CanvassHomeScreen').then(field => field.CanvassHomeScreen),
  CanvassList: () => import('../field/canvassing/CanvassListScreen').then(field => field.CanvassListScreen),
  CanvassDoor: () => import('../field/canvassing/CanvassDoorScreen').then(field => field.CanvassDoorScreen),
  CanvassSending: () =>
    import('../field/canvassing/CanvassSendingScreen').then(field => field.CanvassSendingScreen),
  Give: () => import('../giving/GiveScreen').then(giving => giving.GiveScreen),
  ElectionsList: () =>
    import('../elections/list/ElectionsScreen').then(elections => elections.ElectionsScreen),
  ElectionDetail: () =>
    import('../elections/detail/ElectionDetailScreen').then(elections => elections.ElectionDetailScreen),
  CommandCenter: () =>
    import('../elections/commandCentre/CommandCenterScreen').then(elections => elections.CommandCenterScreen),
  Receipts: () => import('../voting/receipts/VoteReceiptsScreen').then(voting => voting.VoteReceiptsScreen),
  Voting: () => import('../voting/VotingScreen').then(voting => voting.VotingScreen),
  SettingsMain: () => import('../account/SettingsScreen').then(account => account.SettingsScreen),
  PersonalInfo: () => import('../account/ProfileScreen').then(account => account.ProfileScreen),
  ChangePin: () => import('../account/ChangePinScreen').then(account => account.ChangePinScreen),
  MyData: () => import('../account/MyDataScreen').then(account => account.MyDataScreen),
  DeleteAccount: () => import('../account/DeleteAccountScreen').then(account => account.DeleteAccountScreen),
  StationEntry: () => import('../station/StationEntryScreen').then(station => station.StationEntryScreen),
  StationScan: () => import('../station/StationScanScreen').then(station => station.StationScanScreen),
  StationHome: () => import('../station/StationHomeScreen').then(station => station.StationHomeScreen),
  StationMember: () => import('../station/StationMemberScreen').then(station => station.StationMemberScreen),
  StationCheck: () => import('../station/StationCheckScreen').then(station => station.StationCheckScreen),
  StationVoteElection: () =>
    import('../station/StationVoteElectionScreen').then(station => station.StationVoteElectionScreen),
  StationVoteCapture: () =>
    import('../station/StationVoteCaptureScreen').then(station => station.StationVoteCaptureScreen),
  StationBallot: () => import('../station/StationBallotScreen').then(station => station.StationBallotScreen),
  StationHandover: () =>
    import('../station/StationHandoverScreen').then(station => station.StationHandoverScreen),
  Liveness: () => import('../liveness/LivenessScreen').then(liveness => liveness.LivenessScreen),
  ReVerification: () =>
    import('../voting/recheck/ReVerificationScreen').then(voting => voting.ReVerificationScreen),
  DocumentCapture: () =>
    import('../identity/document/DocumentCaptureScreen').then(identity => identity.DocumentCaptureScreen),
  ReVerifyDocument: () =>
    import('../voting/recheck/ReVerifyDocumentScreen').then(voting => voting.ReVerifyDocumentScreen),
  KYCHome: () => import('../identity/home/KYCHomeScreen').then(identity => identity.KYCHomeScreen),
  FingerprintCapture: () =>
    import('../identity/fingerprint/FingerprintCaptureScreen').then(
      identity => identity.FingerprintCaptureScreen,
    ),
  KYCResult: () => import('../identity/result/KYCResultScreen').then(identity => identity.KYCResultScreen),
  NFCChip: () => import('../identity/chip/NFCChipScreen').then(identity => identity.NFCChipScreen),
  VerificationStatus: () =>
    import('../identity/status/VerificationStatusScreen').then(identity => identity.VerificationStatusScreen),
  SelfieCapture: () =>
    import('../identity/selfie/SelfieCaptureScreen').then(identity => identity.SelfieCaptureScreen),
  Messages: () => import('../messaging/inbox/InboxScreen').then(messaging => messaging.InboxScreen),
  SupportTickets: () =>
    import('../messaging/support/SupportInbox').then(messaging => messaging.TicketsScreen),
  NewMessage: () =>
    import('../messaging/compose/DeskMessageScreen').then(messaging => messaging.DeskMessageScreen),
  NewTicket: () =>
    import('../messaging/tickets/NewTicketScreen').then(messaging => messaging.NewTicketScreen),
  TicketDetail: () => import('../messaging/tickets/TicketScreen').then(messaging => messaging.TicketScreen),
  ChatInfo: () => import('../messaging/details/DetailsScreen').then(messaging => messaging.DetailsScreen),
  ChatStaff: () => import('../messaging/staff/StaffScreen').then(messaging => messaging.StaffScreen),
  ChatCompose: () => import('../messaging/compose/ComposeScreen').then(messaging => messaging.ComposeScreen),
  Conversation: () =>
    import('../messaging/conversation/ConversationScreen').then(messaging => messaging.ConversationScreen),
  EventsList: () => import('../events/EventsListScreen').then(events => events.EventsListScreen),
  EventOne: () => import('../events/EventOneScreen').then(events => events.EventOneScreen),
  EventPass: () => import('../events/EventPassScreen').then(events => events.EventPassScreen),
  DoorList: () => import('../events/doors/DoorListScreen').then(doors => doors.DoorListScreen),
  Door: () => import('../events/doors/DoorScreen').then(doors => doors.DoorScreen),
  DoorScan: () => import('../events/doors/DoorScanScreen').then(doors => doors.DoorScanScreen),
  MyShifts: () => import('../events/shifts/MyShiftsScreen').then(shifts => shifts.MyShiftsScreen),
  VolunteerSignUp: () =>
    import('../events/shifts/VolunteerSignUpScreen').then(shifts => shifts.VolunteerSignUpScreen),
  TeamShifts: () => import('../events/shifts/TeamShiftsScreen').then(shifts => shifts.TeamShiftsScreen),
};

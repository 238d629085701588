import {type FingerprintChallenge, type FingerprintKey, sampleBiometrics} from './biometrics';
import {type Knock, sampleWalkLists} from './canvassing';
import type {CardPhotoFinding} from './cardPhotos';
import type {CardReaderFinding} from './cardReader';
import type {Code} from './codes';
import {sampleConsents} from './consent';
import type {StoredResponse} from './core/idempotency';
import type {LoggedRequest} from './core/requestLog';
import type {Session} from './core/sessions';
import type {AppKey, Nonce} from './core/signatures';
import type {Trouble} from './core/trouble';
import type {DataRequest} from './dataRequests';
import type {Device, Release} from './devices';
import {sampleElections, sampleVotes} from './elections/sampleElections';
import type {DoorScan} from './events/doors';
import {sampleEvents} from './events/sampleEvents';
import {sampleVolunteering} from './events/volunteering';
import {sampleFiles} from './files';
import {sampleGiving} from './giving/appeals';
import type {FaceFinding, HearingFinding} from './livenessJudge';
import type {LiveStream, StreamTicket} from './liveUpdates';
import type {Message} from './messages';
import type {ChatFile} from './messaging/chatFiles';
import type {Report} from './messaging/chatManagement';
import {sampleConversations, sampleMessages} from './messaging/sampleChat';
import type {SupportTicket} from './messaging/tickets';
import type {ReportedIncident} from './monitoring/incidents';
import {
  type AgentCheckIn,
  sampleAgents,
  samplePostings,
  sampleWatchedElections,
  type Turnout,
} from './monitoring/postings';
import type {SmsResult, StationForm} from './monitoring/resultForms';
import type {PasswordLink} from './passwords';
import type {PinReset} from './pins';
import type {PushConnection} from './push';
import type {QueuedJob} from './queuedJobs';
import type {RecheckFinding, RecheckToken} from './recheck';
import type {ConfirmedPhone} from './registration';
import {sampleOrganisations} from './sample/organisations';
import {sampleMembers} from './sample/people';
import type {FailedSignIns} from './signIn';
import type {Confirmation, StationCheck} from './station/memberChecks';
import type {Station, StationCode} from './station/stations';
import type {StationVote} from './station/votes';
import type {Finding} from './verification/findings';
import type {AskedMoves} from './verification/liveness';
import {sampleVerificationSessions} from './verification/sessions';

/** Returns everything that the practice server knows when it starts. */
export function createWorld() {
  const members = sampleMembers();
  return {
    settings: {
      accessTokenMinutes: 15,
      /** How long a member can't sign in after too many wrong tries. */
      blockedMinutes: 5,
      /** If false, requests are accepted without the signature that they should have. */
      wantsSignatures: true,
      /** Whether somebody who registers with a password must confirm her phone. With a PIN, she always must. */
      phoneRequired: true,
      /** How long the automatic checks of somebody's identity take. */
      identityCheckSeconds: 15,
      /** Which moves the server asks for in a liveness check, and how long that may take. */
      askedMoves: 'drawn' as AskedMoves,
      livenessSeconds: 180,
      /** How long after the face re-check a member can cast her ballot. */
      recheckSeconds: 600,
      /** How long it takes to read a result form's photo. */
      formReadingSeconds: 8,
    },
    /** How far the practice server's clock is ahead of the real time. */
    aheadMs: 0,
    organisations: sampleOrganisations(),
    members,
    consents: sampleConsents(members.map(({profile}) => profile.id)),
    sessions: [] as Session[],
    failedSignIns: {} as FailedSignIns,
    codes: [] as Code[],
    confirmedPhones: [] as ConfirmedPhone[],
    cardPhotoFinding: 'good' as CardPhotoFinding,
    cardReaderFinding: 'agrees' as CardReaderFinding,
    faceFinding: 'follows' as FaceFinding,
    hearingFinding: 'all' as HearingFinding,
    /** The last angle of each face in a liveness check. */
    faceAngles: {} as Record<string, number>,
    pinResets: [] as PinReset[],
    passwordLinks: [] as PasswordLink[],
    dataRequests: [] as DataRequest[],
    biometrics: sampleBiometrics(members),
    fingerprintKeys: {} as Record<string, FingerprintKey>,
    fingerprintChallenges: {} as Record<string, FingerprintChallenge>,
    elections: sampleElections(),
    votes: sampleVotes(members),
    recheckFinding: 'match' as RecheckFinding,
    recheckTokens: [] as RecheckToken[],
    watchedElections: sampleWatchedElections(),
    agents: sampleAgents(),
    postings: samplePostings(),
    agentCheckIns: [] as AgentCheckIn[],
    turnouts: [] as Turnout[],
    stationForms: [] as StationForm[],
    smsResults: [] as SmsResult[],
    incidents: [] as ReportedIncident[],
    walkLists: sampleWalkLists(),
    knocks: [] as Knock[],
    events: sampleEvents(members),
    doorScans: [] as DoorScan[],
    volunteering: sampleVolunteering(),
    giving: sampleGiving(),
    stations: [] as Station[],
    stationCodes: [] as StationCode[],
    stationSms: 'works' as 'works' | 'down',
    stationConfirmations: [] as Confirmation[],
    stationChecks: [] as StationCheck[],
    stationVotes: [] as StationVote[],
    conversations: sampleConversations(),
    chatMessages: sampleMessages(),
    chatFiles: [] as ChatFile[],
    chatReports: [] as Report[],
    supportTickets: [] as SupportTicket[],
    messages: [] as Message[],
    devices: [] as Device[],
    files: sampleFiles(members),
    verificationSessions: sampleVerificationSessions(),
    /** What the server finds in photos and recordings that come in from now on. */
    identityFinding: 'fine' as Finding,
    pushConnections: {} as Record<string, PushConnection>,
    /** The member for whom each challenge was made. */
    attestationChallenges: {} as Record<string, string>,
    appKeys: [] as AppKey[],
    nonces: [] as Nonce[],
    responsesByKey: {} as Record<string, StoredResponse>,
    streamTickets: [] as StreamTicket[],
    liveStreams: [] as LiveStream[],
    release: null as Release | null,
    queuedJobs: [] as QueuedJob[],
    troubles: [] as Trouble[],
    requests: [] as LoggedRequest[],
  };
}

export type World = ReturnType<typeof createWorld>;

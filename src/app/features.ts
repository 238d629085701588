import {featureParts} from '../core/shell/featureParts';
import {extraFrom} from './extraFrom';

/** What the features add to the app's frame and to the settings. Each part loads its code when it's needed. */
Object.assign(featureParts, {
  countUnread: async () => (await import('../messaging/unreadCounts')).countUnread(),
  canGive: async () => (await import('../giving/appeals')).canGiveNow(),
  checkAnswer: async (job, answer) =>
    job.kind.startsWith('mon.')
      ? (await import('../field/agents/checkAnswer')).checkAnswer(job, answer)
      : answer,
  settingsSections: [
    extraFrom(() => import('../field/agents/home/AgentSection').then(field => field.AgentSection)),
    extraFrom(() => import('../field/canvassing/CanvassSection').then(field => field.CanvassSection)),
    extraFrom(() => import('../events/entryPoints/EventsSection').then(events => events.EventsSection)),
    extraFrom(() => import('../station/settings/OfficersSection').then(station => station.OfficersSection)),
  ],
  homeTiles: [],
  overTabs: [
    extraFrom(() => import('../messaging/alerts/ChatAlerts').then(messaging => messaging.ChatAlerts)),
  ],
} satisfies typeof featureParts);

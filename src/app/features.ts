import {featureParts} from '../core/shell/featureParts';
import {lazyPart} from './lazyPart';

/** What the features add to the tabs, the settings and the queue. Each part loads its code when it's needed. */
Object.assign(featureParts, {
  countUnread: async () => (await import('../messaging/unreadCounts')).countUnread(),
  canGive: async () => (await import('../giving/appeals')).canGiveNow(),
  checkAnswer: async (job, answer) =>
    job.kind.startsWith('mon.')
      ? (await import('../field/agents/checkAnswer')).checkAnswer(job, answer)
      : answer,
  settingsSections: [
    lazyPart(() => import('../field/agents/home/AgentSection').then(field => field.AgentSection)),
    lazyPart(() => import('../field/canvassing/CanvassSection').then(field => field.CanvassSection)),
    lazyPart(() => import('../events/entryPoints/EventsSection').then(events => events.EventsSection)),
    lazyPart(() => import('../station/settings/OfficersSection').then(station => station.OfficersSection)),
  ],
  // Added by `homeTiles.ts`, when the home page loads.
  homeTiles: [],
  overTabs: [
    lazyPart(() => import('../messaging/alerts/ChatAlerts').then(messaging => messaging.ChatAlerts)),
  ],
} satisfies typeof featureParts);

import {featureParts} from '../core/shell/featureParts';
import {extraFrom} from './extraFrom';

/** What the features add to the frame and to the settings. Each loads its own code when it's asked for. */
Object.assign(featureParts, {
  countUnread: async () => (await import('../messaging/unreadCounts')).countUnread(),
  canGive: async () => (await import('../giving/appeals')).canGiveNow(),
  settingsSections: [
    extraFrom(() => import('../field/agents/home/AgentSection')),
    extraFrom(() => import('../field/canvassing/CanvassSection')),
    extraFrom(() => import('../events/ways/EventsSection')),
    extraFrom(() => import('../station/settings/OfficersSection')),
  ],
  homeTiles: [],
  overTabs: [extraFrom(() => import('../messaging/alerts/ChatAlerts'))],
} satisfies typeof featureParts);

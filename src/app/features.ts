import {lazy} from 'react';
import {featureParts} from '../core/shell/featureParts';

/** What the features add to the frame and to the settings. Each loads its own code when it's asked for. */
Object.assign(featureParts, {
  countUnread: async () => (await import('../messaging/unreadCounts')).countUnread(),
  canGive: async () => (await import('../giving/appeals')).canGiveNow(),
  settingsSections: [
    lazy(() => import('../field/agents/home/AgentSection')),
    lazy(() => import('../field/canvassing/CanvassSection')),
    lazy(() => import('../events/ways/EventsSection')),
    lazy(() => import('../station/settings/OfficersSection')),
  ],
  homeTiles: [],
  overTabs: [lazy(() => import('../messaging/alerts/ChatAlerts'))],
} satisfies typeof featureParts);

import type {ComponentType} from 'react';

interface FeatureParts {
  /** Unread chat messages and support tickets together; null while neither is known. */
  countUnread: () => Promise<number | null>;
  canGive: () => Promise<boolean>;
  /**
   * The sections of party agents, canvassing, events and officers in the settings, in this order. Each decides
   * for itself whether it shows.
   */
  settingsSections: ComponentType[];
}

/**
 * What features add to the app's frame and to one another's pages without being imported there.
 * `app/features.ts` fills it in before anything is shown.
 */
export const featureParts: FeatureParts = {
  countUnread: async () => null,
  canGive: async () => false,
  settingsSections: [],
};

import type {ComponentProps, ComponentType} from 'react';
import type {Tile} from '../../ui';
import type {QueueJob} from '../queue/QueueJob';

export type HomeTile = ComponentProps<typeof Tile>;

interface FeatureParts {
  /** Unread chat messages and support tickets together; null while neither is known. */
  countUnread: () => Promise<number | null>;
  canGive: () => Promise<boolean>;
  /**
   * Checks the server's response to a saved job, before the job counts as received. If this throws, the job is refused
   * or tried again later.
   */
  checkAnswer: (job: QueueJob, answer: unknown) => Promise<unknown>;
  /**
   * The sections of party agents, canvassing, events and officers in the settings, in this order. Each decides
   * for itself whether it shows.
   */
  settingsSections: ComponentType[];
  /**
   * The tiles of party agents, canvassing and events on the home page, in this order. Each is a hook that returns null
   * if it has nothing for this member, and asks the server again when she refreshes the page.
   */
  homeTiles: ((isRefreshing: boolean) => HomeTile | null)[];
  /** Drawn over the tabs, such as the banner of a new message. */
  overTabs: ComponentType[];
}

/**
 * What features add to the app's frame and to one another's pages, which can't import them. `app/features.ts` fills
 * this in before anything is shown, except for `homeTiles`: `app/homeTiles.ts` adds them when the home page loads.
 */
export const featureParts: FeatureParts = {
  countUnread: async () => null,
  canGive: async () => false,
  checkAnswer: async (_, answer) => answer,
  settingsSections: [],
  homeTiles: [],
  overTabs: [],
};

import type {ComponentProps, ComponentType} from 'react';
import type {Tile} from '../../ui';
import type {QueueJob} from '../queue/QueueJob';

export type HomeTile = ComponentProps<typeof Tile>;

interface FeatureParts {
  /** Unread chat messages and support tickets together; null while neither is known. */
  countUnread: () => Promise<number | null>;
  canGive: () => Promise<boolean>;
  /** Reads what the server answered to a saved job before that counts as received. What it throws refuses the job, or puts it off. */
  checkAnswer: (job: QueueJob, answer: unknown) => Promise<unknown>;
  /**
   * The sections of party agents, canvassing, events and officers in the settings, in this order. Each decides
   * for itself whether it shows.
   */
  settingsSections: ComponentType[];
  /**
   * The tiles of party agents, canvassing and events on the home page, in this order: hooks, each of which gives
   * none where it has nothing for this member. When the member refreshes home, they ask anew.
   */
  homeTiles: ((isRefreshing: boolean) => HomeTile | null)[];
  /** Lies over the tabs as long as they are there, such as the banner of a new message. */
  overTabs: ComponentType[];
}

/**
 * What features add to the app's frame and to one another's pages without being imported there.
 * `app/features.ts` fills it in before anything is shown.
 */
export const featureParts: FeatureParts = {
  countUnread: async () => null,
  canGive: async () => false,
  checkAnswer: async (_, answer) => answer,
  settingsSections: [],
  homeTiles: [],
  overTabs: [],
};

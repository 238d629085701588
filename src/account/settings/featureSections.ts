import type {ComponentType} from 'react';

/**
 * The sections that other features put into the settings, in the order in which they stand there: party
 * agents, canvassing, events, officers. Each has one line here, and decides for itself whether it shows.
 */
export const FEATURE_SECTIONS: ComponentType[] = [];

import type {ReactNode} from 'react';

/**
 * The gallery's examples of one component, by caption. Each draws the component for a light or a dark (`onInk`)
 * background, or nothing if the component never appears on that one.
 */
export type Examples = Record<string, (onInk: boolean) => ReactNode>;

/** Components by name, with their examples. */
export type Section = Record<string, Examples>;

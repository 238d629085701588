import type {ReactNode} from 'react';

/**
 * What the gallery shows of one component: a caption and a piece, drawn for the ground on which it sits.
 * A look that this ground never has gives nothing.
 */
export type Examples = Record<string, (onInk: boolean) => ReactNode>;

/** Components by name, with their examples. */
export type Section = Record<string, Examples>;

/**
 * For what has to keep its colours where a browser darkens pages by itself: it would make a negative of a face before a
 * white wall, and leave a black logo on black.
 */
export const lightOnly: object = {colorScheme: 'only light'};

/**
 * The style of images that keep their colours where a browser darkens pages by itself. The browser would make a
 * negative of a face in front of a white wall, and show a black logo on black.
 */
export const lightOnly: object = {colorScheme: 'only light'};

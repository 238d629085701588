/**
 * The style of images that keep their colours where a browser darkens pages by itself. The browser would make a
 * negative of a face in front of a white wall, and show a black logo on black.
 */
export const noAutoDark: object = {colorScheme: 'only light'};

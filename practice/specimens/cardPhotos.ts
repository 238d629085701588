import expected from './cards/expected.json';

const photos = import.meta.glob<string>('./cards/*.jpg', {eager: true, query: '?url', import: 'default'});

/** The specimen photos by name, such as "back-easy-001". */
export const CARD_PHOTOS = Object.fromEntries(
  expected.map(({file}) => [file.replace('.jpg', ''), photos[`./cards/${file}`]!]),
);

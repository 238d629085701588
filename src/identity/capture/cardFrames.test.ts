import {expect, test} from 'vitest';
import {framesNeeded} from './cardFrames';

const sharp = {
  document_detected: true,
  edges_visible: true,
  text_readable: true,
  glare_detected: false,
  moire_detected: false,
  hologram_detected: false,
  security_score: 0.5,
  feedback: '',
};

test.each([
  [3, 'a whole, sharp card', {}],
  [null, 'a card with a score below 0.5', {security_score: 0.49}],
  [5, 'a card with hidden edges', {edges_visible: false, security_score: 0.55}],
  [null, 'hidden edges and a lower score', {edges_visible: false}],
  [8, 'a card with glare', {glare_detected: true, security_score: 0.55}],
  [
    null,
    'a card without visible edges or readable text',
    {edges_visible: false, text_readable: false, security_score: 0.9},
  ],
  [null, 'no card', {document_detected: false, security_score: 0.9}],
])('good frames in a row that a photo needs: %s, for %s', (needed, _, seen) =>
  expect(framesNeeded({...sharp, ...seen})).toBe(needed),
);

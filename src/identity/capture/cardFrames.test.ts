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
  [null, 'one below half', {security_score: 0.49}],
  [5, 'one whose edges are hidden', {edges_visible: false, security_score: 0.55}],
  [null, 'the same with a lower score', {edges_visible: false}],
  [8, 'one with light on it', {glare_detected: true, security_score: 0.55}],
  [null, 'neither edges nor text', {edges_visible: false, text_readable: false, security_score: 0.9}],
  [null, 'no card', {document_detected: false, security_score: 0.9}],
])('good frames in a row before the photo is taken: %s, for %s', (needed, _, seen) =>
  expect(framesNeeded({...sharp, ...seen})).toBe(needed),
);

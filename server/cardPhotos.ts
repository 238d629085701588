import {choice} from './core/page';
import type {EndpointFamily} from './core/server';

/** What the ML server can claim to see in photos of cards. A person chooses one of these on the practice page. */
const FINDINGS = {
  good: 'A good photo of an ID card',
  glare: 'A card with light on it',
  screen: 'A card on a screen',
  other: 'No ID card',
  silent: 'Nothing: it never answers',
  unavailable: 'Nothing: it is out of service (503)',
};
export type CardPhotoFinding = keyof typeof FINDINGS;

const GOOD_FRAME = {
  document_detected: true,
  edges_visible: true,
  text_readable: true,
  glare_detected: false,
  moire_detected: false,
  security_score: 0.92,
  feedback: 'Hold still',
};

const frameAnswers: Partial<Record<CardPhotoFinding, typeof GOOD_FRAME>> = {
  good: GOOD_FRAME,
  glare: {
    ...GOOD_FRAME,
    text_readable: false,
    glare_detected: true,
    security_score: 0.4,
    feedback: 'Turn the card away from the light',
  },
  screen: {
    ...GOOD_FRAME,
    moire_detected: true,
    security_score: 0.2,
    feedback: 'Use the card itself, not a screen',
  },
  other: {
    ...GOOD_FRAME,
    document_detected: false,
    edges_visible: false,
    text_readable: false,
    security_score: 0,
    feedback: 'Position your ID card within the frame',
  },
};

const photoAnswers: Partial<Record<CardPhotoFinding, object>> = {
  good: {is_real_document: true, document_type: 'NATIONAL_ID', confidence: 94, extracted_fields: {}},
  glare: {is_real_document: true, document_type: 'NATIONAL_ID', confidence: 41, extracted_fields: {}},
  screen: {is_real_document: false, document_type: 'NATIONAL_ID', confidence: 12, extracted_fields: {}},
  other: {is_real_document: false, document_type: 'UNKNOWN', confidence: 3, extracted_fields: {}},
};

/** How the ML server judges photos of cards: frames of the live picture, and the photo that was taken. */
export const cardPhotos: EndpointFamily = ({ml, page}, world) => {
  const answerPhotos = (path: string, part: string, answers: Partial<Record<CardPhotoFinding, object>>) =>
    ml.post(path, async context => {
      const photo = (await context.req.formData()).get(part);
      if (!(photo instanceof File)) return context.json({detail: `${part} is missing`}, 422);
      if (world.cardPhotoFinding === 'silent') return new Promise<Response>(() => {});
      const answer = answers[world.cardPhotoFinding];
      return answer ? context.json(answer) : context.json({detail: 'Out of service'}, 503);
    });
  answerPhotos('/document/live-validate', 'frame', frameAnswers);
  answerPhotos('/ai/verify-document', 'frame', photoAnswers);

  page.action('card-look', ({choice: finding}) => {
    world.cardPhotoFinding = finding as CardPhotoFinding;
  });
  page.section('Photos of cards', () =>
    choice('Whatever the camera shows, the ML server sees', 'card-look', FINDINGS, world.cardPhotoFinding),
  );
};

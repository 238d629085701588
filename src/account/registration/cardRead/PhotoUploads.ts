import type {CardSides} from '../../../identity';
import {uploadRegistrationPhoto} from './registrationServer';

type Stored = string | undefined;

/** The photos of a card on their way to the server, ahead of the account that will name them. */
export class PhotoUploads {
  private underWay: {of: CardSides; front: Promise<Stored>; back: Promise<Stored>} | null = null;

  get hasStarted() {
    return this.underWay !== null;
  }

  start(photos: CardSides) {
    const [front, back] = [uploadRegistrationPhoto(photos.front), uploadRegistrationPhoto(photos.back)];
    this.underWay = {of: photos, front, back};
    return this.underWay;
  }

  /**
   * Where the server keeps the photos. What didn't arrive is sent once more, here and at each later call; what is still
   * on its way is only waited for.
   */
  async finish(photos: CardSides): Promise<CardSides<Stored>> {
    const sent = this.underWay?.of === photos ? this.underWay : this.start(photos);
    const both = Promise.all([sent.front, sent.back]);
    // One after the other: on a weak line the two would only slow each other down.
    const front = both.then(([stored]) => stored ?? uploadRegistrationPhoto(photos.front));
    const back = front.then(() => sent.back).then(stored => stored ?? uploadRegistrationPhoto(photos.back));
    this.underWay = {of: photos, front, back};
    return {front: await front, back: await back};
  }

  forget() {
    this.underWay = null;
  }
}

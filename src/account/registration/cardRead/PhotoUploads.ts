import type {CardSides} from '../../../identity';
import {uploadRegistrationPhoto} from './registrationServer';

/** Undefined if the upload failed. */
type PhotoUrl = string | undefined;

/** Uploads the photos of a card before the account is created, because the registration needs their addresses. */
export class PhotoUploads {
  private underWay: {photos: CardSides; front: Promise<PhotoUrl>; back: Promise<PhotoUrl>} | null = null;

  get hasStarted() {
    return this.underWay !== null;
  }

  /** Sends one photo after the other: in parallel, they would hold up the SMS code for longer on a weak connection. */
  start(photos: CardSides) {
    const front = uploadRegistrationPhoto(photos.front);
    const back = front.then(() => uploadRegistrationPhoto(photos.back));
    this.underWay = {photos, front, back};
    return this.underWay;
  }

  /**
   * Returns where the server stores the photos. Each call sends a failed photo again, and waits for one still on its
   * way.
   */
  async finish(photos: CardSides): Promise<CardSides<PhotoUrl>> {
    const sent = this.underWay?.photos === photos ? this.underWay : this.start(photos);
    const both = Promise.all([sent.front, sent.back]);
    // Failed uploads are repeated in sequence: in parallel, both would be slower on a weak connection.
    const front = both.then(([stored]) => stored ?? uploadRegistrationPhoto(photos.front));
    const back = front.then(() => sent.back).then(stored => stored ?? uploadRegistrationPhoto(photos.back));
    this.underWay = {photos, front, back};
    return {front: await front, back: await back};
  }

  forget() {
    this.underWay = null;
  }
}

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

  /** Where the server keeps the photos. What didn't arrive is sent once more, here and at each later call. */
  async finish(photos: CardSides): Promise<CardSides<Stored>> {
    const uploads = this.underWay?.of === photos ? this.underWay : this.start(photos);
    const [front, back] = await Promise.all([uploads.front, uploads.back]);
    const stored = {
      front: front ?? (await uploadRegistrationPhoto(photos.front)),
      back: back ?? (await uploadRegistrationPhoto(photos.back)),
    };
    if (this.underWay === uploads) {
      this.underWay = {of: photos, front: Promise.resolve(stored.front), back: Promise.resolve(stored.back)};
    }
    return stored;
  }

  forget() {
    this.underWay = null;
  }
}

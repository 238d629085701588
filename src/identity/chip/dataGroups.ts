import {type Bytes, bytesToBase64, bytesToString} from './bytes';

/** What the chip's code lines say. Dates are YYMMDD. */
export interface ChipDocumentData {
  rawMRZ: string;
  documentNumber: string;
  issuingState: string;
  dateOfBirth: string;
  gender: string;
  expiryDate: string;
  nationality: string;
  fullName: string;
}

export interface ChipFacePhoto {
  faceImageBase64: string;
  imageFormat: 'JPEG' | 'JPEG2000';
  imageSize: number;
}

/** Returns the length of the first TLV field in a file of the chip, with its tag and length bytes; 0 if unreadable. */
export function parseTLVLength(bytes: Bytes): number {
  if (bytes.length < 2) return 0;
  const tagLength = (bytes[0]! & 0x1f) === 0x1f ? 2 : 1;
  const [lengthByte = 0, first = 0, second = 0] = bytes.slice(tagLength);
  if (lengthByte < 0x80) return lengthByte + tagLength + 1;
  if (lengthByte === 0x81) return first + tagLength + 2;
  return lengthByte === 0x82 ? first * 256 + second + tagLength + 3 : 0;
}

/** Returns the code lines, which follow the tag 5F 1F. */
function codeLinesIn(bytes: Bytes): string {
  const at = bytes.findIndex(
    (byte, index) => index < bytes.length - 2 && byte === 0x5f && bytes[index + 1] === 0x1f,
  );
  if (at < 0) return '';
  const [lengthByte = 0, first = 0, second = 0] = bytes.slice(at + 2);
  const [length, start] =
    lengthByte < 0x80
      ? [lengthByte, at + 3]
      : lengthByte === 0x81
        ? [first, at + 4]
        : [first * 256 + second, at + 5];
  return bytesToString(bytes.slice(start, start + length));
}

const withoutFillers = (text: string) => text.replaceAll('<', '');

/** Reads data group 1: the card holder's details. */
export function parseDG1(bytes: Bytes): ChipDocumentData {
  const rawMRZ = codeLinesIn(bytes);
  // Cards have three lines of 30, passports two of 44. Each field is [line, from, to].
  const isCard = rawMRZ.length >= 90;
  const width = isCard ? 30 : 44;
  const field = (card: [number, number, number?], passport: [number, number, number?]) => {
    if (rawMRZ.length < 88) return '';
    const [line, from, to = width] = isCard ? card : passport;
    return rawMRZ.slice(line * width + from, line * width + to);
  };
  return {
    rawMRZ,
    documentNumber: withoutFillers(field([0, 5, 14], [1, 0, 9])),
    issuingState: withoutFillers(field([0, 2, 5], [0, 2, 5])),
    dateOfBirth: field([1, 0, 6], [1, 13, 19]),
    gender: field([1, 7, 8], [1, 20, 21]),
    expiryDate: field([1, 8, 14], [1, 21, 27]),
    nationality: withoutFillers(field([1, 15, 18], [1, 10, 13])),
    fullName: field([2, 0], [0, 5]).replaceAll('<', ' ').trim(),
  };
}

const JPEG = [0xff, 0xd8, 0xff];
const JPEG_END = [0xff, 0xd9];
const JPEG2000 = [0x00, 0x00, 0x00, 0x0c];

const beginsAt = (bytes: Bytes, at: number, sought: Bytes) =>
  sought.every((byte, index) => bytes[at + index] === byte);

/** Reads data group 2: the photo of the face. */
export function parseDG2(bytes: Bytes): ChipFacePhoto {
  for (let at = 0; at < bytes.length - 4; at++) {
    const isJpeg = beginsAt(bytes, at, JPEG);
    if (!isJpeg && !beginsAt(bytes, at, JPEG2000)) continue;
    let end = bytes.length;
    if (isJpeg) {
      const marker = bytes.findIndex((_, index) => index >= at + 2 && beginsAt(bytes, index, JPEG_END));
      if (marker >= 0) end = marker + 2;
    }
    const image = bytes.slice(at, end);
    return {
      faceImageBase64: bytesToBase64(image),
      imageFormat: isJpeg ? 'JPEG' : 'JPEG2000',
      imageSize: image.length,
    };
  }
  throw new Error('Could not find face image in DG2');
}

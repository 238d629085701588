import {appKeyModule} from './appKeyModule';

/** The parts of an upload that its signature covers. */
export interface MultipartDigestSpec {
  /** Every text field that is sent. */
  fields: Record<string, string>;
  file?: DigestFile;
  files?: DigestFile[];
}

interface DigestFile {
  fieldname: string;
  uri: string;
}

/** Returns the digest of a request's body, or null if this device can't hash. */
export async function jsonBodyDigest(text = ''): Promise<string | null> {
  try {
    return (await appKeyModule()?.sha256Hex(text)) ?? null;
  } catch {
    return null;
  }
}

/**
 * Returns the digest of a form. A form's bytes differ each time it is sent, so its parts are hashed one by one, and
 * then the sorted list of their hashes.
 */
export async function multipartBodyDigest({fields, file, files = []}: MultipartDigestSpec) {
  const native = appKeyModule();
  if (!native) return null;
  // Browsers send every line end in a form as CRLF.
  const asSent = (text: string) => text.replace(/\r\n|\r|\n/g, '\r\n');
  try {
    const lines = await Promise.all([
      ...Object.entries(fields).map(
        async ([name, value]) => `f:${name}:${await native.sha256Hex(asSent(value))}`,
      ),
      ...[...(file ? [file] : []), ...files].map(
        async ({fieldname, uri}) => `file:${fieldname}:${await native.sha256File(uri)}`,
      ),
    ]);
    return await native.sha256Hex(lines.sort().join('\n'));
  } catch {
    return null;
  }
}

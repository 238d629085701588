import {appKeyModule} from './appKeyModule';

/** What a signed upload covers. */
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

/** The digest of a request's body text; nothing when this device can't hash. */
export async function jsonBodyDigest(text = ''): Promise<string | null> {
  try {
    return (await appKeyModule()?.sha256Hex(text)) ?? null;
  } catch {
    return null;
  }
}

/** A form has no fixed bytes, so its parts are hashed one by one and their sorted list stands for it. */
export async function multipartBodyDigest({fields, file, files = []}: MultipartDigestSpec) {
  const native = appKeyModule();
  if (!native) return null;
  // Whatever line ends a text has, a form is sent with these.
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

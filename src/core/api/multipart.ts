import {readFile} from '../../platform/Files';

/** A file on the phone, as part of a form. */
export interface FilePart {
  uri: string;
  type: string;
  name: string;
}

export const jpeg = (uri: string, name: string): FilePart => ({
  uri: uri.startsWith('file://') ? uri : `file://${uri}`,
  type: 'image/jpeg',
  name,
});

type PartValue = string | FilePart | FilePart[] | undefined;

/** Builds a form of texts and files; a part without a value is left out. */
export async function multipart(parts: Record<string, PartValue>): Promise<FormData> {
  const form = new FormData();
  for (const [name, value] of Object.entries(parts)) {
    if (value === undefined) continue;
    if (typeof value === 'string') form.append(name, value);
    else {
      for (const file of [value].flat()) {
        const content = await readFile(file.uri);
        form.append(name, new Blob([content], {type: file.type}), file.name);
      }
    }
  }
  return form;
}

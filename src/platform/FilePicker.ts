import {writeCacheFile} from './Files';

export interface PickedFile {
  name: string;
  type: string;
  size: number;
  /** Copies the file and returns the copy's address. The browser may withdraw the file itself at any time. */
  copy: () => Promise<string>;
}

/**
 * Lets the member choose one of the phone's files of a type such as "image/*"; returns null when she cancels. Call it
 * right after a touch, and copy only what is needed: the copy takes up memory.
 */
export async function pickFile(accept: string): Promise<PickedFile | null> {
  const file = await chosenFile(accept);
  if (!file) return null;
  const {name, type, size} = file;
  return {name, type, size, copy: () => writeCacheFile(file, name.split('.').pop() || 'file')};
}

const chosenFile = (accept: string) =>
  new Promise<File | undefined>(resolve => {
    const input = document.createElement('input');
    Object.assign(input, {type: 'file', accept});
    input.style.display = 'none';
    const end = () => {
      input.remove();
      resolve(input.files?.[0]);
    };
    input.addEventListener('change', end);
    input.addEventListener('cancel', end);
    // Some browsers lose an input outside the document before the member has chosen.
    document.body.append(input);
    input.click();
  });

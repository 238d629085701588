import {Share} from './Share';

interface SharedText {
  title: string;
  message: string;
  fileName: string;
}

/** Hands a long text to the phone's share sheet. Where there is none it is saved as a file. */
export async function shareOrSave({title, message, fileName}: SharedText) {
  if ('share' in navigator) {
    try {
      await Share.share({title, message});
      return;
    } catch {
      // The browser opens the sheet only soon after a touch, and loading the text may have taken longer.
    }
  }
  const link = document.createElement('a');
  link.href = URL.createObjectURL(new Blob([message], {type: 'application/json'}));
  link.download = fileName;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

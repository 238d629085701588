import type {ShareAction, ShareContent} from 'react-native';
import {Clipboard} from './Clipboard';

const sharedAction = 'sharedAction';
const dismissedAction = 'dismissedAction';

export const Share = {
  sharedAction,
  dismissedAction,

  /** Opens the share sheet. Where there is none, the text is copied, and the answer's `activityType` is "copied". */
  async share(content: ShareContent): Promise<ShareAction> {
    const {title, message, url} = content as {title?: string; message?: string; url?: string};
    if (!navigator.share) {
      await Clipboard.setString([message, url].filter(Boolean).join('\n'));
      return {action: sharedAction, activityType: 'copied'};
    }
    try {
      await navigator.share({title, text: message, url});
      return {action: sharedAction};
    } catch (error) {
      if (error instanceof DOMException && error.name === 'AbortError') return {action: dismissedAction};
      throw error;
    }
  },
};

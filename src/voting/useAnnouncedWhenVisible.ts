import {useState} from 'react';
import {useIsScreenVisible} from '../platform/useIsScreenVisible';
import {useAnnounced} from '../ui';

/**
 * Announces a text about the cast once the voter sees the ballot: she may have opened another page while she waited,
 * where nobody would know what the text is about. Null announces nothing.
 */
export function useAnnouncedWhenVisible(text: string | null) {
  const isVisible = useIsScreenVisible();
  const [announced, setAnnounced] = useState<string | null>(null);
  if (text !== announced && (isVisible || text === null)) setAnnounced(text);
  useAnnounced(announced);
}

import {useNavigation} from '@react-navigation/native';
import {useCallback} from 'react';

/**
 * Whether this screen is the one that the member sees now: not closed, not covered, not in another tab. An
 * answer that comes later than she waited for it opens no page and no alert; it shows on its own screen.
 *
 *     const inFront = useInFront();
 *     send(request, answer => inFront() && navigation.navigate('Receipts'));
 */
export function useInFront(): () => boolean {
  const navigation = useNavigation();
  return useCallback(() => navigation.isFocused(), [navigation]);
}

import {useNavigation} from '@react-navigation/native';
import {useCallback} from 'react';

/**
 * Tells, when it's asked, whether this screen stands in front: not closed, not covered, not in another tab. An
 * answer that comes later than the member waited for it opens no page and no alert; it shows on its own screen.
 *
 *     const inFront = useInFront();
 *     send(request, answer => inFront() && navigation.navigate('Receipts'));
 */
export function useInFront(): () => boolean {
  const navigation = useNavigation();
  return useCallback(() => navigation.isFocused(), [navigation]);
}

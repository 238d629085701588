import {useNavigation} from '@react-navigation/native';
import {useCallback} from 'react';

/**
 * Returns a function that says whether this screen is in front: not closed, not covered, not in another tab. Ask it
 * before a response opens a page or an alert: the member may have gone elsewhere while she waited.
 *
 *     const inFront = useInFront();
 *     send(request, answer => inFront() && navigation.navigate('Receipts'));
 */
export function useInFront(): () => boolean {
  const navigation = useNavigation();
  return useCallback(() => navigation.isFocused(), [navigation]);
}

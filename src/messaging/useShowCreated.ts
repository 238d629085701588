import {StackActions, useNavigation} from '@react-navigation/native';
import {asRecord, asText} from '../core/readers';

/**
 * Returns a function that takes the response to a form, and replaces the form by the page of the new conversation or
 * ticket. If the response has no id, the form only closes.
 */
export function useShowCreated(page: 'Conversation' | 'TicketDetail') {
  const navigation = useNavigation();
  return (answer: unknown) => {
    const id = asText(asRecord(answer).id);
    if (id) navigation.dispatch(StackActions.replace(page, {id}));
    else navigation.goBack();
  };
}

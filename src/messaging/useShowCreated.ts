import {StackActions, useNavigation} from '@react-navigation/native';
import {asRecord, asText} from '../core/readers';

/** After a form was sent, the page that it created takes its place. If the server doesn't name one, the form closes. */
export function useShowCreated(page: 'Conversation' | 'TicketDetail') {
  const navigation = useNavigation();
  return (answer: unknown) => {
    const id = asText(asRecord(answer).id);
    if (id) navigation.dispatch(StackActions.replace(page, {id}));
    else navigation.goBack();
  };
}

import {StackActions, useNavigation} from '@react-navigation/native';
import {asRecord, asText} from '../core/readers';

/** After a form was sent: what it has made takes its place. Where the server doesn't name it, the form closes. */
export function useShowCreated(page: 'Conversation' | 'TicketDetail') {
  const navigation = useNavigation();
  return (answer: unknown) => {
    const id = asText(asRecord(answer).id);
    if (id) navigation.dispatch(StackActions.replace(page, {id}));
    else navigation.goBack();
  };
}

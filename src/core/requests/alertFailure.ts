import {Alert} from 'react-native';
import {tr} from '../../i18n';
import {isUnanswered, messageOf} from '../api/ApiError';

/** Shows an alert about a failure. After a lost response its title doesn't say that the action failed: nobody knows. */
export const alertFailure = (title: string, failure: unknown, otherwise: string) =>
  Alert.alert(isUnanswered(failure) ? tr('common.noAnswerTitle') : title, messageOf(failure, otherwise));

import {Alert} from 'react-native';
import {tr} from '../../i18n';
import {isUnanswered, messageOf} from '../api/ApiError';

/** An alert that something failed. Its title says so only where that is certain: after a lost answer nobody knows. */
export const tellFailure = (title: string, failure: unknown, otherwise: string) =>
  Alert.alert(isUnanswered(failure) ? tr('common.noAnswerTitle') : title, messageOf(failure, otherwise));

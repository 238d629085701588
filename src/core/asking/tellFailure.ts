import {Alert} from 'react-native';
import {tr} from '../../i18n';
import {messageOf} from '../api/ApiError';
import {isUnanswered} from '../api/askOnce';

/** An alert that something failed. Its title says so only where that is certain: after a lost answer nobody knows. */
export const tellFailure = (title: string, failure: unknown, otherwise: string) =>
  Alert.alert(isUnanswered(failure) ? tr('common.noAnswerTitle') : title, messageOf(failure, otherwise));

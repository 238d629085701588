import {Alert} from 'react-native';
import {tr} from '../../i18n';
import './texts/incidents';

/** Tells the agent that her report couldn't be saved, so it won't be sent. The page still has what she entered. */
export const alertNotSaved = () => Alert.alert(tr('agent.inc.notSaved'), tr('agent.inc.notSavedBody'));

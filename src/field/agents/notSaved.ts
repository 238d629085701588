import {Alert} from 'react-native';
import {tr} from '../../i18n';
import './texts/incidents';

/** Tells the agent that her report couldn't be saved: it won't be sent, and the page still has all of it. */
export const tellNotSaved = () => Alert.alert(tr('agent.inc.notSaved'), tr('agent.inc.notSavedBody'));

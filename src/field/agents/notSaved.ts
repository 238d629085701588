import {Alert} from 'react-native';
import {tr} from '../../i18n';
import './texts/incidents';

/** The phone could not keep a report: it's not on its way, and the page still has all of it. */
export const tellNotSaved = () => Alert.alert(tr('agent.inc.notSaved'), tr('agent.inc.notSavedBody'));

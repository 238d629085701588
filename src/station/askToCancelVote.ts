import {Alert} from 'react-native';
import {tr} from '../i18n';
import './texts';
import {cancelVote} from './stationVote';

export function askToCancelVote(onCancelled: () => void) {
  Alert.alert(tr('station.vote.stopQ'), tr('station.vote.stopBody'), [
    {text: tr('common.cancel'), style: 'cancel'},
    {
      text: tr('station.vote.stop'),
      style: 'destructive',
      onPress: () => {
        void cancelVote();
        onCancelled();
      },
    },
  ]);
}

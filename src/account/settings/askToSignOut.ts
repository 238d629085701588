import {Alert} from 'react-native';
import {apiClient} from '../../core/api/apiClient';
import {tr} from '../../i18n';
import '../texts/ownPages';

export const askToSignOut = () =>
  Alert.alert(tr('common.signOut'), tr('profile.signOut.body'), [
    {text: tr('common.cancel'), style: 'cancel'},
    {text: tr('common.signOut'), style: 'destructive', onPress: () => apiClient.signOut()},
  ]);

import {useNavigation} from '@react-navigation/native';
import {useMemo} from 'react';
import {openDownload} from '../../core/update/checkForUpdate';

/** Where home leads. A tab opens with its first page, whatever was open there. */
export function useHomeWays() {
  const navigation = useNavigation();
  return useMemo(
    () => ({
      election: (id: string) => navigation.navigate('ElectionDetail', {id}),
      elections: () => navigation.navigate('Elections', {screen: 'ElectionsList', pop: true}),
      vote: (electionId: string) => navigation.navigate('ReVerification', {electionId}),
      receipts: () => navigation.navigate('Receipts'),
      identity: () => navigation.navigate('Identity', {screen: 'KYCHome', pop: true}),
      identityStatus: () => navigation.navigate('Identity', {screen: 'VerificationStatus', initial: false}),
      messages: () => navigation.navigate('Messages'),
      tickets: () => navigation.navigate('Messages', {tab: 'tickets'}),
      conversation: (id: string) => navigation.navigate('Conversation', {id}),
      write: () => navigation.navigate('NewMessage'),
      give: (appealId: string) => navigation.navigate('Give', {appealId}),
      download: (address: string | null) => void openDownload(address),
    }),
    [navigation],
  );
}

export type HomeWays = ReturnType<typeof useHomeWays>;

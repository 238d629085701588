import {useNavigation} from '@react-navigation/native';
import {useMemo} from 'react';

/** Where home leads. A tab opens with its first page, whatever was open there. */
export function useHomeWays({showUpdate}: {showUpdate: () => void}) {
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
      update: showUpdate,
    }),
    [navigation, showUpdate],
  );
}

export type HomeWays = ReturnType<typeof useHomeWays>;

import {StackActions, useNavigation} from '@react-navigation/native';
import {useMemo} from 'react';

/** Returns the functions that open other pages from home. A tab opens at its first page, whatever was open there. */
export function useHomeLinks({showUpdate}: {showUpdate: () => void}) {
  const navigation = useNavigation();
  return useMemo(
    () => ({
      election: (id: string) => navigation.navigate('ElectionDetail', {id}),
      elections: () => {
        navigation.navigate('Elections');
        const tabs = navigation.getParent()?.getState();
        const pages = tabs?.routes.find(({name}) => name === 'Elections')?.state;
        if (!pages?.index) return;
        // A half-marked ballot asks the member before it closes. It can ask only once its tab is in front, which takes
        // until the next frame.
        requestAnimationFrame(() => navigation.dispatch({...StackActions.popToTop(), target: pages.key}));
      },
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

export type HomeLinks = ReturnType<typeof useHomeLinks>;

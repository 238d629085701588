import {CommonActions, StackActions, useNavigation} from '@react-navigation/native';

const BALLOT_ROUTES = ['ReVerification', 'ReVerifyDocument', 'Voting'];

/**
 * Returns a function that leads to the election's page. Going back from there doesn't open the ballot or its checks
 * again.
 */
export function useBackToElection(electionId: string) {
  const navigation = useNavigation();
  return () => {
    const params = {id: electionId};
    const {routes} = navigation.getState()!;
    if (routes.some(({name}) => name === 'ElectionDetail')) {
      return navigation.dispatch(StackActions.popTo('ElectionDetail', params));
    }
    const before = routes.slice(
      0,
      routes.findIndex(({name}) => BALLOT_ROUTES.includes(name)),
    );
    navigation.dispatch(
      CommonActions.reset({
        index: before.length,
        routes: [...before, {name: 'ElectionDetail', params}],
      } as Parameters<typeof CommonActions.reset>[0]),
    );
  };
}

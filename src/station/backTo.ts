import {type NavigationProp, type ParamListBase, StackActions} from '@react-navigation/native';

/** Goes back to an earlier page, and closes all pages above it. */
export const backTo = (navigation: Pick<NavigationProp<ParamListBase>, 'dispatch'>, name: string) =>
  navigation.dispatch(StackActions.popTo(name));

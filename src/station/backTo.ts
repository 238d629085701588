import {type NavigationProp, type ParamListBase, StackActions} from '@react-navigation/native';

/** Returns to a page that lies below this one. */
export const backTo = (navigation: Pick<NavigationProp<ParamListBase>, 'dispatch'>, name: string) =>
  navigation.dispatch(StackActions.popTo(name));

import {useRoute} from '@react-navigation/native';

type Routes = ReactNavigation.RootParamList;
type ScreenWithParams = {
  [Name in keyof Routes]: Routes[Name] extends undefined ? never : Name;
}[keyof Routes];

/** Returns the parameters with which this screen was opened. Their type comes from its line in the table of screens. */
export const useParams = <Name extends ScreenWithParams>(_name: Name) =>
  (useRoute().params ?? {}) as NonNullable<Routes[Name]>;

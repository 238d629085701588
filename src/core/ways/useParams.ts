import {useRoute} from '@react-navigation/native';

type Routes = ReactNavigation.RootParamList;
type OpenedWithSomething = {
  [Name in keyof Routes]: Routes[Name] extends undefined ? never : Name;
}[keyof Routes];

/** What the screen of this name was opened with, as its line in the table of screens says. */
export const useParams = <Name extends OpenedWithSomething>(_name: Name) =>
  (useRoute().params ?? {}) as NonNullable<Routes[Name]>;

import {useRoute} from '@react-navigation/native';

type Routes = ReactNavigation.RootParamList;

/** What the screen of this name was opened with, as the table of routes in `app` says. */
export const useParams = <Name extends keyof Routes>(_name: Name) =>
  (useRoute().params ?? {}) as NonNullable<Routes[Name]>;

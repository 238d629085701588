import type {NavigatorScreenParams} from '@react-navigation/native';
import type {screens, stacks, tabs} from './screens';
import type {signedOutScreens} from './signedOut';

/** The parameters of each of these screens, from the table of screens. */
type ParamsOf<Screens> = {
  [Name in keyof Screens]: Screens[Name] extends (...params: infer Params) => void ? Params[0] : never;
};
type StackRoutes<Stacks> = {
  [Name in keyof Stacks]: NavigatorScreenParams<ParamsOf<Stacks[Name]>> | undefined;
};

export type AuthRoutes = ParamsOf<typeof signedOutScreens>;
export type ScreenRoutes = ParamsOf<typeof screens> & AuthRoutes;
export type TabRoutes = StackRoutes<typeof tabs>;
export type RootRoutes = StackRoutes<typeof stacks & {Auth: typeof signedOutScreens}> & {
  Main: NavigatorScreenParams<TabRoutes> | undefined;
};

declare global {
  namespace ReactNavigation {
    // Lets `useNavigation()` and `useParams()` check every screen's name and parameters, in whichever stack it is.
    interface RootParamList extends ScreenRoutes, TabRoutes, RootRoutes {}
  }
}

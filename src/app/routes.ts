import type {NavigatorScreenParams} from '@react-navigation/native';
import type {screens, stacks, tabs} from './screens';
import type {signedOutScreens} from './signedOut';

/** The parameters of each of these screens, from the table of screens. */
type OpenedWith<Lines> = {
  [Name in keyof Lines]: Lines[Name] extends (...openedWith: infer Given) => void ? Given[0] : never;
};
type StackRoutes<Stacks> = {
  [Name in keyof Stacks]: NavigatorScreenParams<OpenedWith<Stacks[Name]>> | undefined;
};

export type AuthRoutes = OpenedWith<typeof signedOutScreens>;
export type ScreenRoutes = OpenedWith<typeof screens> & AuthRoutes;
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

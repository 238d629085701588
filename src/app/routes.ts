import type {NavigatorScreenParams} from '@react-navigation/native';
import type {screens, stacks, tabs} from './screens';
import type {signedOutScreens} from './signedOut';

/** What each screen of these is opened with, as the table of screens says. */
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
    // Lets useNavigation() and useParams() check every name and what belongs to it, wherever a screen stands.
    interface RootParamList extends ScreenRoutes, TabRoutes, RootRoutes {}
  }
}

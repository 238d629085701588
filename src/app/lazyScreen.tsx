import {NavigationContext} from '@react-navigation/native';
import {type ComponentType, useCallback, useContext, useEffect, useState} from 'react';
import {LoginScreen} from '../account/LoginScreen';
import {useT} from '../i18n';
import {reloadAppOnline} from '../platform/InstalledVersion';
import {Screen, SkeletonCard} from '../ui';
import {FailedPage} from './FailedPage';

/** The screens that have loaded. The sign-in page comes with the app, so that a new phone shows it at once. */
const loaded = new Map<string, unknown>([['Login', LoginScreen]]);

/** Makes a route's component, which loads the screen when it is first shown, and offers to try again if that fails. */
export function lazyScreen<Props extends object = object>(
  name: string,
  load: (...nothing: never[]) => Promise<ComponentType<Props>>,
): ComponentType<Props> {
  function LoadedScreen(props: Props) {
    const {t} = useT();
    const [Content, setContent] = useState(() => loaded.get(name) as ComponentType<Props> | undefined);
    const [failed, setFailed] = useState(false);
    // Undefined while the navigators themselves are loading.
    const navigation = useContext(NavigationContext);
    const fetchScreen = useCallback(
      () =>
        load().then(screen => {
          loaded.set(name, screen);
          setContent(() => screen);
        }),
      [],
    );
    useEffect(() => {
      if (!Content) fetchScreen().catch(() => setFailed(true));
    }, [Content, fetchScreen]);
    const tryAgain = () => {
      setFailed(false);
      // If this fails too, reload the app: older browsers never repeat a failed import, and after an update the host
      // may have only the newer scripts.
      fetchScreen()
        .catch(() => reloadAppOnline(() => navigation?.isFocused() ?? true))
        .catch(() => setFailed(true));
    };

    if (Content) return <Content {...props} />;
    if (failed) return <FailedPage title={t('nav.kit.failedTitle')} onRetry={tryAgain} />;
    return (
      <Screen>
        <SkeletonCard />
      </Screen>
    );
  }
  return LoadedScreen;
}

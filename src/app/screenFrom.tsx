import {NavigationContext} from '@react-navigation/native';
import {type ComponentType, useCallback, useContext, useEffect, useState} from 'react';
import {LoginScreen} from '../account/LoginScreen';
import {useT} from '../i18n';
import {startAgainOnline} from '../platform/InstalledVersion';
import {Screen, SkeletonCard} from '../ui';
import {FailedPage} from './FailedPage';

/** The sign-in page comes with the app: a new phone shows it as soon as that is there. */
const loaded = new Map<string, unknown>([['Login', LoginScreen]]);

/** Makes a route's component: it fetches the screen when first shown, and offers to try again when that fails. */
export function screenFrom<Props extends object = object>(
  name: string,
  load: (...nothing: never[]) => Promise<ComponentType<Props>>,
): ComponentType<Props> {
  function LoadedScreen(props: Props) {
    const {t} = useT();
    const [Content, setContent] = useState(() => loaded.get(name) as ComponentType<Props> | undefined);
    const [failed, setFailed] = useState(false);
    // There is none before the stacks of pages have been loaded.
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
      // Older browsers ask for a script only once, and the host may have only a newer version's by now.
      fetchScreen()
        .catch(() => startAgainOnline(() => navigation?.isFocused() ?? true))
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

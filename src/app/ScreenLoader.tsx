import {type ComponentType, useCallback, useEffect, useState} from 'react';
import {FailedState, Screen, SkeletonCard} from '../ui';
import {PlaceholderScreen} from './PlaceholderScreen';
import type {ScreenName} from './routes';
import {comesWithApp, screens} from './screens';

const loaded = new Map<string, ComponentType>();

/** The page of a route, wherever it stands unless a stack has one of its own for it. */
export function screenFor(name: ScreenName): ComponentType {
  const load = screens[name];
  return comesWithApp[name] ?? (load ? screenFrom(name, load) : PlaceholderScreen);
}

/** Makes a route's component: it fetches the screen when first shown, and offers to try again when that fails. */
export function screenFrom(name: string, load: () => Promise<ComponentType>): ComponentType {
  function LoadedScreen(props: object) {
    const [Content, setContent] = useState(() => loaded.get(name));
    const [failed, setFailed] = useState(false);
    const fetchScreen = useCallback(() => {
      setFailed(false);
      load().then(
        screen => {
          loaded.set(name, screen);
          setContent(() => screen);
        },
        () => setFailed(true),
      );
    }, []);
    useEffect(() => {
      if (!Content) fetchScreen();
    }, [Content, fetchScreen]);

    if (Content) return <Content {...props} />;
    return <Screen>{failed ? <FailedState onRetry={fetchScreen} /> : <SkeletonCard />}</Screen>;
  }
  return LoadedScreen;
}

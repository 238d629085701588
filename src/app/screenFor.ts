import type {ComponentType} from 'react';
import {PlaceholderScreen} from './PlaceholderScreen';
import type {ScreenName} from './routes';
import {screenFrom} from './ScreenLoader';
import {screens} from './screens';

/** The page of a route, wherever it stands unless a stack has one of its own for it. */
export function screenFor(name: ScreenName): ComponentType {
  const load = screens[name];
  return load ? screenFrom(name, load) : PlaceholderScreen;
}

import type {ComponentType} from 'react';
import type {MemberScreen} from './routes';
import {screenFrom} from './ScreenLoader';
import {screens} from './screens';

/** The page of a route, wherever it stands unless a stack has one of its own for it. */
export const screenFor = (name: MemberScreen): ComponentType => screenFrom(name, screens[name]);

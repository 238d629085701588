import {type ByRoleMatcher, cleanup, type Matcher, render, screen} from '@testing-library/react';
import {afterEach} from 'vitest';
import {ASKED_AT_KEY} from '../core/push/push';
import {AsyncStorage} from '../platform/AsyncStorage';
import {App} from './App';
import './features';

afterEach(cleanup);

/** Shows the whole app in a test's page, as large as the page itself. */
export function openApp() {
  // The question whether it may send notifications would come in the middle of a test.
  void AsyncStorage.setItem(ASKED_AT_KEY, String(Date.now()));
  const container = document.createElement('div');
  container.style.cssText = 'position: fixed; inset: 0; display: flex';
  return render(<App />, {container: document.body.appendChild(container)});
}

/** A screen that a test opens first still has to be loaded. */
const patient = {timeout: 8000};

/** Presses a control as soon as it is there. */
export const press = async (role: ByRoleMatcher, name: string | RegExp) =>
  (await screen.findByRole(role, {name}, patient)).click();

/** Waits until the app says something. */
export const says = (text: Matcher) => screen.findByText(text, undefined, patient);

/** A field to type into, as soon as it is there. */
export const field = (label: string) => screen.findByLabelText(label, undefined, patient);

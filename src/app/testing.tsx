import {type ByRoleMatcher, type Matcher, render, screen} from '@testing-library/react';
import {App} from './App';

/** Shows the whole app in a test's page, as large as the page itself. */
export function openApp() {
  const container = document.createElement('div');
  container.style.cssText = 'position: fixed; inset: 0; display: flex';
  return render(<App />, {container: document.body.appendChild(container)});
}

/** Presses a control as soon as it is there. */
export const press = async (role: ByRoleMatcher, name: string | RegExp) =>
  (await screen.findByRole(role, {name})).click();

/** Waits until the app says something. */
export const says = (text: Matcher) => screen.findByText(text);

import {render} from '@testing-library/react';
import {App} from './App';

/** Shows the whole app in a test's page, as large as the page itself. */
export function openApp() {
  const container = document.createElement('div');
  container.style.cssText = 'position: fixed; inset: 0; display: flex';
  return render(<App />, {container: document.body.appendChild(container)});
}

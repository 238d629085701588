import {afterEach, expect, test} from 'vitest';
import {tr, useLangStore} from '../../i18n';
import {IDENTITY_STEPS} from '../identitySteps';
import {stepTitle} from './stepLabels';

afterEach(() => useLangStore.setState(useLangStore.getInitialState()));

test('steps are named in the member’s language, and a step that the app doesn’t know by the server’s title', () => {
  const liveness = IDENTITY_STEPS.find(({key}) => key === 'liveness')!;
  expect(stepTitle(tr, liveness)).toBe('Liveness check');
  useLangStore.setState({lang: 'sw'});
  expect(stepTitle(tr, liveness)).toBe('Ukaguzi wa uso');
  expect(stepTitle(tr, {key: 'palm', title: 'Palm print', description: ''})).toBe('Palm print');
});

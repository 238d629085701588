import {Linking} from 'react-native';
import {type TextKey, useT} from '../i18n';
import {reloadApp, takeOver} from '../platform/OneWindow';
import {Button, EmptyState, type IconName, Screen} from '../ui';
import './texts';

export type StartProblem = 'openElsewhere' | 'framed' | 'storageBlocked' | 'stopped';

const problems: Record<
  StartProblem,
  {icon: IconName; title: TextKey; body: TextKey; button: TextKey; onPress: () => void}
> = {
  // Two windows at once would overwrite each other's session, so the second one asks first.
  openElsewhere: {
    icon: 'phone',
    title: 'app.open.title',
    body: 'app.open.body',
    button: 'app.open.here',
    onPress: takeOver,
  },
  framed: {
    icon: 'shield',
    title: 'app.framed.title',
    body: 'app.framed.body',
    button: 'app.framed.open',
    onPress: () => void Linking.openURL(location.origin),
  },
  storageBlocked: {
    icon: 'lock',
    title: 'app.nothingKept.title',
    body: 'app.nothingKept.body',
    button: 'common.retry',
    onPress: reloadApp,
  },
  stopped: {
    icon: 'alert',
    title: 'app.stopped.all',
    body: 'app.stopped.allBody',
    button: 'app.stopped.load',
    onPress: reloadApp,
  },
};

/** Shown in place of the app: says why it can't run, and what the member can do. */
export function CantStart({problem}: {problem: StartProblem}) {
  const {t} = useT();
  const {icon, title, body, button, onPress: goOn} = problems[problem];
  return (
    <Screen tone="ink" scroll={false}>
      <EmptyState onInk bare icon={icon} title={t(title)} body={t(body)} />
      <Button title={t(button)} onPress={goOn} />
    </Screen>
  );
}

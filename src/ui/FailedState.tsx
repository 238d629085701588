import {useState} from 'react';
import {useT} from '../i18n';
import {type BlockProps, StateBlock} from './StateBlock';
import {color} from './theme';

interface FailedStateProps extends BlockProps {
  /** Loads again. If this returns a promise, the button is busy until the promise resolves. */
  onRetry?: () => unknown;
  /** Null or an empty text leaves the line out; undefined gives the usual text. */
  title?: string | null;
  body?: string | null;
  retrying?: boolean;
  retryLabel?: string;
}

/** Shown where loading has failed, with a button to try again. Screen readers read it as soon as it appears. */
export function FailedState({onRetry, title, body, retrying, retryLabel, ...block}: FailedStateProps) {
  const {t} = useT();
  const [isTrying, setTrying] = useState(false);
  const retry = async () => {
    setTrying(true);
    await onRetry?.();
    setTrying(false);
  };
  return (
    <StateBlock
      accessibilityRole="alert"
      accessibilityLiveRegion="polite"
      block={block}
      icon="alert"
      disc={
        block.onInk
          ? {background: color.onInkFill, icon: color.signal}
          : {background: color.signalSoft, icon: color.signalDeep}
      }
      title={title === undefined ? t('nav.kit.failedTitle') : title}
      body={body === undefined ? t('nav.kit.failedBody') : body}
      button={{
        title: retryLabel ?? t('nav.kit.retry'),
        onPress: retry,
        loading: retrying || isTrying,
        leadingIcon: 'retry',
      }}
    />
  );
}

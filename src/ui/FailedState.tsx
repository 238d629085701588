import {useState} from 'react';
import {useT} from '../i18n';
import {type BlockProps, StateBlock} from './StateBlock';
import {color} from './theme';

interface FailedStateProps extends BlockProps {
  /** The button is busy until what it gives has ended. */
  onRetry?: () => unknown;
  /** Null or an empty text leaves the line out; not given, the usual words stand there. */
  title?: string | null;
  body?: string | null;
  retrying?: boolean;
  retryLabel?: string;
}

/** Stands where a load failed, with a way to try again. A screen reader announces it by itself. */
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
          ? {face: color.onInkFill, icon: color.signal}
          : {face: color.signalSoft, icon: color.signalDeep}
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

import type {IconName} from './Icon';
import {type BlockProps, StateBlock} from './StateBlock';
import {color} from './theme';

interface EmptyStateProps extends BlockProps {
  title: string;
  body?: string | null;
  icon?: IconName;
  /** The button appears only with both a label and a handler. */
  actionLabel?: string;
  onAction?: () => void;
}

/** Shown where a list is empty. */
export function EmptyState({
  title,
  body,
  icon = 'receipt',
  actionLabel,
  onAction,
  ...block
}: EmptyStateProps) {
  return (
    <StateBlock
      block={block}
      icon={icon}
      disc={
        block.onInk
          ? {background: color.onInkFill, icon: color.mint}
          : {background: color.fog, icon: color.ink3}
      }
      title={title}
      titleRole="header"
      body={body}
      button={!!actionLabel && !!onAction && {title: actionLabel, onPress: onAction}}
    />
  );
}

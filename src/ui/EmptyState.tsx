import type {IconName} from './Icon';
import {type BlockProps, StateBlock} from './StateBlock';
import {color} from './theme';

interface EmptyStateProps extends BlockProps {
  title: string;
  body?: string | null;
  icon?: IconName;
  /** The button needs both its label and its handler. */
  actionLabel?: string;
  onAction?: () => void;
}

/** Stands where a list has nothing in it. */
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
      disc={block.onInk ? {face: color.onInkFill, icon: color.mint} : {face: color.fog, icon: color.ink3}}
      title={title}
      titleRole="header"
      body={body}
      button={!!actionLabel && !!onAction && {title: actionLabel, onPress: onAction}}
    />
  );
}

import type {ComponentProps, ReactElement, ReactNode} from 'react';
import {LastUpdatedNote} from '../../core/requests/LastUpdatedNote';
import {EmptyState, FailedState} from '../../ui';
import type {useFilteredList} from '../useFilteredList';
import {ListSkeleton} from './ListSkeleton';

interface FilteredRowsProps {
  list: Pick<ReturnType<typeof useFilteredList>, 'error' | 'isCurrent' | 'cachedAt' | 'reload'>;
  /** Shown when the list couldn't be loaded. */
  failedTitle: string;
  /** Shown when nothing was found. */
  empty: ComponentProps<typeof EmptyState>;
  rows: ReactElement[];
  /** Shown below the rows. */
  children?: ReactNode;
}

/** Shows a filtered list. The text for an empty list shows only after the server's answer for the current filter. */
export function FilteredRows({list, failedTitle, empty, rows, children}: FilteredRowsProps) {
  const {error, isCurrent, cachedAt, reload} = list;
  if (error && !isCurrent) return <FailedState title={failedTitle} onRetry={reload} />;
  if (rows.length === 0 && !isCurrent) return <ListSkeleton />;
  return (
    <>
      <LastUpdatedNote cachedAt={cachedAt} />
      {rows.length > 0 ? rows : <EmptyState {...empty} />}
      {children}
    </>
  );
}

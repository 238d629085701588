import type {ComponentProps, ReactElement, ReactNode} from 'react';
import {View} from 'react-native';
import {LastUpdatedNote} from '../../core/requests/LastUpdatedNote';
import {LoadFailure} from '../../core/requests/LoadFailure';
import {EmptyState, space} from '../../ui';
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
  if (error && !isCurrent) return <LoadFailure error={error} title={failedTitle} onRetry={reload} />;
  if (rows.length === 0 && !isCurrent) return <ListSkeleton />;
  return (
    <>
      <LastUpdatedNote cachedAt={cachedAt} />
      {rows.length > 0 ? (
        // Rows ignore taps for a moment after they have moved within their view. The note above disappears after each load,
        // so it must not be in the same view.
        <View style={{gap: space.sheetGap}}>{rows}</View>
      ) : (
        <EmptyState {...empty} />
      )}
      {children}
    </>
  );
}

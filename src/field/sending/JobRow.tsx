import type {ComponentProps} from 'react';
import {View} from 'react-native';
import {discardJob, type QueueJob} from '../../core/queue/jobQueue';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {StateRow} from '../../ui';
import {jobWords} from './jobWords';

interface JobRowProps extends Pick<ComponentProps<typeof StateRow>, 'icon' | 'tone' | 'subtitle'> {
  job: QueueJob;
  /** Called when the report couldn't be cleared. */
  onNotCleared: () => void;
}

/** A row for a report that is still on the phone. A tap clears a refused one. */
export function JobRow({job, onNotCleared, ...row}: JobRowProps) {
  const guardedRow = useMoveGuard({whenNew: true});
  const clear = async () => {
    if (!(await discardJob(job.id))) onNotCleared();
  };
  return (
    <View ref={guardedRow}>
      <StateRow
        {...row}
        state={jobWords(job)}
        title={job.label}
        // If the text were truncated, members would tap to read the rest, and so clear the report.
        showsFullText={job.rejected}
        chevron={false}
        onPress={job.rejected ? () => void clear() : undefined}
      />
    </View>
  );
}

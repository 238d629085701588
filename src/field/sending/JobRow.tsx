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
  const place = useMoveGuard({whenNew: true});
  const clear = async () => {
    if (!(await discardJob(job.id))) onNotCleared();
  };
  return (
    <View ref={place}>
      <StateRow
        {...row}
        state={jobWords(job)}
        title={job.label}
        // A cut text would invite a tap to read on, and that tap clears the report.
        isWhole={job.rejected}
        chevron={false}
        onPress={job.rejected ? () => void clear() : undefined}
      />
    </View>
  );
}

import type {ComponentProps} from 'react';
import {View} from 'react-native';
import type {QueueJob} from '../../core/queue/jobQueue';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {StateRow} from '../../ui';
import {jobWords} from './jobWords';

interface JobRowProps extends Pick<ComponentProps<typeof StateRow>, 'icon' | 'tone' | 'subtitle'> {
  job: QueueJob;
  /** Called when the member taps a refused report. */
  onClear: () => void;
}

/** A row for a report that is still on the phone. Only a refused one can be tapped. */
export function JobRow({job, onClear, ...row}: JobRowProps) {
  const guardedRow = useMoveGuard({whenNew: true});
  return (
    <View ref={guardedRow}>
      <StateRow
        {...row}
        state={jobWords(job)}
        title={job.label}
        // If the text were truncated, members would tap to read the rest, and so clear the report.
        showsFullText={job.rejected}
        chevron={false}
        onPress={job.rejected ? onClear : undefined}
      />
    </View>
  );
}

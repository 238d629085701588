import type {ComponentProps} from 'react';
import {View} from 'react-native';
import {discardJob, type QueueJob} from '../../core/queue/jobQueue';
import {useMoved} from '../../platform/letPressesBy';
import {StateRow} from '../../ui';
import {jobWords} from './jobWords';

interface JobRowProps extends Pick<ComponentProps<typeof StateRow>, 'icon' | 'tone' | 'subtitle'> {
  job: QueueJob;
  /** The phone couldn't store that it is gone. */
  onNotCleared: () => void;
}

/** One of the reports that the phone still has. A refused one is cleared by a tap. */
export function JobRow({job, onNotCleared, ...row}: JobRowProps) {
  const place = useMoved({whenNew: true});
  const clear = async () => {
    if (!(await discardJob(job.id))) onNotCleared();
  };
  return (
    <View ref={place}>
      <StateRow
        {...row}
        state={jobWords(job)}
        title={job.label}
        // Who taps it to read on would clear it.
        isWhole={job.rejected}
        chevron={false}
        onPress={job.rejected ? () => void clear() : undefined}
      />
    </View>
  );
}

import {useIsFocused} from '@react-navigation/native';
import {useEffect, useState} from 'react';

/**
 * For a screen that is done once an answer has come: `leadOn` runs with it then, or when the member comes back from
 * another page that has come over this one.
 */
export function useLeadOn<Answer = void>(leadOn: (answer: Answer) => void) {
  const isFocused = useIsFocused();
  const [done, setDone] = useState<{answer: Answer} | null>(null);
  useEffect(() => {
    if (done && isFocused) leadOn(done.answer);
  }, [done, isFocused]);
  return (answer: Answer) => setDone({answer});
}

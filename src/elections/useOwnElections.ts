import {useEffect, useState} from 'react';
import {useKept} from '../core/asking/useKept';
import {askForElections, readElections} from './readElections';
import {askForVoterStatuses} from './voterStatuses';

/** The elections with how the member stands in each: nothing is said of one without the other. */
async function askForOwnElections() {
  const elections = await askForElections();
  await askForVoterStatuses(elections);
  return elections;
}

/** The member's elections, as home and the list show them. */
export function useOwnElections() {
  const {data, keptAt, error, loading, reload} = useKept('elections', askForOwnElections, readElections);
  // A failure stays one while the member tries again.
  const [failed, setFailed] = useState(false);
  useEffect(() => {
    if (!loading) setFailed(error !== null);
  }, [loading, error]);
  return {
    /** Null until the server has told them, and when it can't: nobody knows then where she still has to vote. */
    elections: failed || keptAt !== null ? null : data,
    /** Those of the last answer, however old. */
    earlier: data ?? [],
    keptAt,
    failed,
    reload,
  };
}

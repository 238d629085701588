import {useCachedRemote} from '../core/requests/useCachedRemote';
import {askForElections, readElections} from './readElections';

/** Returns an election's title from the cached list, for pages that need nothing else of it. */
export const useElectionTitle = (electionId: string) =>
  useCachedRemote('elections', askForElections, readElections).data?.find(({id}) => id === electionId)?.title;

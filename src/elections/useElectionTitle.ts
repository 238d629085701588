import {useKept} from '../core/asking/useKept';
import {askForElections, readElections} from './readElections';

/** From what the phone keeps of the list, for pages that only name an election. */
export const useElectionTitle = (electionId: string) =>
  useKept('elections', askForElections, readElections).data?.find(({id}) => id === electionId)?.title;

import {useEffect, useState} from 'react';
import {apiClient} from '../../core/api/apiClient';
import {uuid} from '../../core/uuid';
import {useCounties} from '../../identity';
import {useAccountSetup} from './accountSetup/useAccountSetup';
import {knownUnder18} from './ageRule';
import {useIdCard} from './cardRead/useIdCard';
import {useOrganizations} from './organisation/useOrganizations';
import {useCardScan} from './scan/useCardScan';
import {useCreateAccount} from './useCreateAccount';

export type Step = 'org' | 'scan' | 'details' | 'consent' | 'account' | 'review';

/**
 * Keeps what the member enters from step to step, and creates her account. While a question covers the page
 * (`isCovered`), no photo is taken.
 */
export function useNewMember(step: Step, goTo: (step: Step) => void, isCovered = false) {
  /** Where the member votes. The county is among the details of the card. */
  const [votingPlace, setVotingPlace] = useState({constituency: '', ward: ''});
  const [ticked, setTicked] = useState<string[]>([]);
  const [isAdult, setIsAdult] = useState(false);

  const organizations = useOrganizations();
  const organization = organizations.chosen;
  const card = useIdCard();
  useCounties();
  const [photoFolder] = useState(() => `registration-${uuid()}`);
  const scan = useCardScan({
    photoFolder,
    isShown: step === 'scan',
    isPaused: isCovered,
    card,
    onRead: () => goTo('details'),
    keepsCounty: card.origin.county === 'typed' || !!votingPlace.constituency || !!votingPlace.ward,
  });
  const rescan = () => {
    scan.startOver();
    goTo('scan');
  };
  const {dateOfBirth} = card.fields;
  const isUnder18 = knownUnder18(dateOfBirth);
  const account = useAccountSetup({phoneRequired: usePhoneRequired(), dateOfBirth});
  const {handleRegister, ...creation} = useCreateAccount({
    photoFolder,
    cardReader: card.cardReader,
    onPhoneUnconfirmed: account.phoneCode.forgetConfirmation,
  });
  const create = () => {
    const {draft, signsInByEmail} = account;
    const organizationId = organization?.id ?? '';
    return handleRegister({
      organizationId,
      form: card.form,
      votingPlace,
      ticked,
      draft,
      signsInByEmail,
      isAdult,
    });
  };

  return {
    organizations,
    organization,
    card,
    scan,
    rescan,
    isUnder18,
    votingPlace,
    setVotingPlace,
    ticked,
    setTicked,
    account,
    isAdult,
    setIsAdult,
    create,
    ...creation,
  };
}

export type NewMember = ReturnType<typeof useNewMember>;

/** True until the server says that phone numbers needn't be confirmed. */
function usePhoneRequired() {
  const [isRequired, setIsRequired] = useState(true);
  useEffect(() => {
    void apiClient.getRegistrationConfig().then(({phoneRequired}) => setIsRequired(Boolean(phoneRequired)));
  }, []);
  return isRequired;
}

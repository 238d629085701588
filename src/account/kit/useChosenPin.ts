import {useState} from 'react';
import {useT} from '../../i18n';
import {PIN_MIN, type PinContext, pinComplete, pinProblemText} from '../rules/pinRules';
import '../texts/newPin';

/** Keeps a PIN while it is being chosen, and says what is wrong with it. */
export function useChosenPin(context: PinContext) {
  const {t} = useT();
  const [pin, setPin] = useState('');
  const [isTooLong, setIsTooLong] = useState(false);
  // A PIN isn't called weak before it is long enough.
  const weak = pin.length >= PIN_MIN ? pinProblemText(t, pin, context) : null;
  const problem = isTooLong ? t('pin.weak.format') : weak;
  return {
    pin,
    choosePin: (typed: string) => {
      // The pad drops every number after the sixth, so if a press changes nothing, the PIN has six numbers already. Many
      // members don't delete a refused PIN before they type a new one. Without an error, the PIN would be a mix of both.
      setIsTooLong(typed !== '' && typed === pin);
      setPin(typed);
    },
    problem,
    isGood: pinComplete(pin) && problem === null,
  };
}

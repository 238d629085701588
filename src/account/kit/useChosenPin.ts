import {useState} from 'react';
import {useT} from '../../i18n';
import {PIN_MIN, type PinContext, pinComplete, pinProblemText} from '../rules/pinRules';
import '../texts/newPin';

/** A PIN that is being chosen, and what is wrong with it. */
export function useChosenPin(context: PinContext) {
  const {t} = useT();
  const [pin, setPin] = useState('');
  const [isTooLong, setIsTooLong] = useState(false);
  // Nobody is told that a PIN is weak before it could be one.
  const weak = pin.length >= PIN_MIN ? pinProblemText(t, pin, context) : null;
  const problem = isTooLong ? t('pin.weak.format') : weak;
  return {
    pin,
    choosePin: (typed: string) => {
      // The pad takes no more numbers. Many type their next PIN after a refused one without deleting that: what stands
      // there then is a bit of both, which they could never type again.
      setIsTooLong(typed !== '' && typed === pin);
      setPin(typed);
    },
    problem,
    isGood: pinComplete(pin) && problem === null,
  };
}

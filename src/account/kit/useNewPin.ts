import {useState} from 'react';
import {useT} from '../../i18n';
import {PIN_MIN, type PinContext, pinComplete, pinProblemText} from '../rules/pinRules';

/** A PIN that replaces another: chosen, then typed once more. */
export function useNewPin(context: PinContext) {
  const {t} = useT();
  const [chosen, setChosen] = useState('');
  const [again, setAgain] = useState('');
  // Nobody is told that a PIN is weak before it could be one.
  const weak = chosen.length >= PIN_MIN ? pinProblemText(t, chosen, context) : null;
  return {
    chosen,
    setChosen,
    again,
    setAgain,
    weak,
    isGood: pinComplete(chosen) && weak === null,
    isRepeated: pinComplete(again),
    isSame: again === chosen,
    forget: () => {
      setChosen('');
      setAgain('');
    },
  };
}

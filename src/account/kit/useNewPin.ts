import {useState} from 'react';
import {type PinContext, pinComplete} from '../rules/pinRules';
import {useChosenPin} from './useChosenPin';

/** Keeps a new PIN while the member chooses it and then types it again. */
export function useNewPin(context: PinContext) {
  const {pin: chosen, choosePin, problem, isGood} = useChosenPin(context);
  const [again, setAgain] = useState('');
  return {
    chosen,
    setChosen: choosePin,
    again,
    setAgain,
    problem,
    isGood,
    isRepeated: pinComplete(again),
    isSame: again === chosen,
    forget: () => {
      choosePin('');
      setAgain('');
    },
  };
}

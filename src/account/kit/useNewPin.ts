import {useState} from 'react';
import {type PinContext, pinComplete} from '../rules/pinRules';
import {useChosenPin} from './useChosenPin';

/** Keeps a new PIN while the member chooses it and then types it again. */
export function useNewPin(context: PinContext) {
  const {pin, choosePin, problem, isGood} = useChosenPin(context);
  const [pinAgain, setPinAgain] = useState('');
  return {
    pin,
    setPin: choosePin,
    pinAgain,
    setPinAgain,
    problem,
    isGood,
    /** True once the second PIN is long enough, whether it's the same or not. */
    isTypedTwice: pinComplete(pinAgain),
    isSame: pinAgain === pin,
    clear: () => {
      choosePin('');
      setPinAgain('');
    },
  };
}

import {useEffect, useState} from 'react';
import {useStore} from 'zustand';
import {IdCardReader} from './IdCardReader';

/** Keeps what was read from the ID card during one registration. `cardReader` reads the card or changes the details. */
export function useIdCard() {
  const [cardReader] = useState(() => new IdCardReader());
  const state = useStore(cardReader.store);
  useEffect(() => () => cardReader.stop(), [cardReader]);
  return {...state, ...state.form, isReading: state.phase !== 'idle', cardReader};
}

export type IdCard = ReturnType<typeof useIdCard>;

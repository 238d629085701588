import {useEffect, useState} from 'react';
import {useStore} from 'zustand';
import {IdRead} from './IdRead';

/** Creates the read of the ID card for one registration. Returns its state, and `idRead` to change it. */
export function useIdRead() {
  const [idRead] = useState(() => new IdRead());
  const state = useStore(idRead.store);
  useEffect(() => () => idRead.stop(), [idRead]);
  return {...state, ...state.form, reading: state.phase !== 'idle', idRead};
}

export type IdReadView = ReturnType<typeof useIdRead>;

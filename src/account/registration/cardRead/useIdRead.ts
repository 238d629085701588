import {useEffect, useState} from 'react';
import {useStore} from 'zustand';
import {IdRead} from './IdRead';

/** The one read of the ID card that a registration owns: its state, and what can be done with it. */
export function useIdRead() {
  const [idRead] = useState(() => new IdRead());
  const state = useStore(idRead.store);
  useEffect(() => () => idRead.stop(), [idRead]);
  return {...state, ...state.form, reading: state.phase !== 'idle', idRead};
}

export type IdReadView = ReturnType<typeof useIdRead>;

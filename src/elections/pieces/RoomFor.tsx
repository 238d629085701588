import {Txt} from '../../ui';

/** Keeps the room of words that are still to come: nothing below may move away from under a finger. */
export const RoomFor = ({children}: {children: string}) => (
  <Txt aria-hidden variant="bodyS" style={{opacity: 0}}>
    {children}
  </Txt>
);

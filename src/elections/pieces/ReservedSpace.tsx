import {Txt} from '../../ui';

/** Keeps space free for words that are still loading, so that nothing below moves under a finger. */
export const ReservedSpace = ({children}: {children: string}) => (
  <Txt aria-hidden variant="bodyS" style={{opacity: 0}}>
    {children}
  </Txt>
);

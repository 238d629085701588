import type {CSSProperties, ReactNode} from 'react';

const WHOLE: CSSProperties = {
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  minHeight: 0,
  position: 'relative',
};

/**
 * Makes its content inert while something else covers it: neither keyboard, finger nor screen reader can reach it. A
 * ref or an effect would remove `inert` too late: a page that returns to the front takes the focus back before that.
 */
export const InertWhenCovered = ({covered, children}: {covered: boolean; children: ReactNode}) => (
  <div inert={covered} style={WHOLE}>
    {children}
  </div>
);

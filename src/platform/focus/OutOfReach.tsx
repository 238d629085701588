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
 * Content that lies under something else: while it's `covered`, neither keyboard, finger nor screen reader gets to it.
 * An attribute, since that is gone before a page within gives the focus back as it comes in front again.
 */
export const OutOfReach = ({covered, children}: {covered: boolean; children: ReactNode}) => (
  <div inert={covered} style={WHOLE}>
    {children}
  </div>
);

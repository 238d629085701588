import type {CSSProperties, ReactNode} from 'react';

/**
 * True if the browser can skip a covered page and keep its layout. When the member returns, the page then shows faster than
 * after `display: none`, which makes the browser lay it out anew. Safari before 18 and Firefox before 125 can't.
 */
export const canSkipCovered = CSS.supports('content-visibility', 'hidden');

const WHOLE: CSSProperties = {
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  minHeight: 0,
  position: 'relative',
};
// The navigators also change these two styles of a covered page. Its content would inherit them, and the browser would
// have to style each element again.
const IN_VIEW: CSSProperties = {...WHOLE, visibility: 'visible', pointerEvents: 'auto'};
const SKIPPED: CSSProperties = {...IN_VIEW, contentVisibility: 'hidden'};

/**
 * Makes a page inert while another one covers it: neither keyboard, finger nor screen reader can reach it. A ref or an
 * effect would do that too late: a page that returns to the front takes the focus back before.
 */
export const InertWhenCovered = ({covered, children}: {covered: boolean; children: ReactNode}) =>
  canSkipCovered ? (
    <div style={covered ? SKIPPED : IN_VIEW}>{children}</div>
  ) : (
    <div inert={covered} style={WHOLE}>
      {children}
    </div>
  );

import {color, Txt} from '../../ui';

/** A note at the end of a section's title. */
export const CountNote = ({children, muted = false}: {children: string; muted?: boolean}) => (
  // On narrow phones the note shrinks before the title does.
  <Txt
    variant="sectionLink"
    color={muted ? color.slate : color.brandDeep}
    align="right"
    style={{maxWidth: 176, flexShrink: 1}}
  >
    {children}
  </Txt>
);

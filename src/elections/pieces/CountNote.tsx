import {color, Txt} from '../../ui';

/** A note at the end of a section's title. */
export const CountNote = ({children, muted = false}: {children: string; muted?: boolean}) => (
  // Gives way to the title on narrow phones.
  <Txt
    variant="sectionLink"
    color={muted ? color.slate : color.brandDeep}
    align="right"
    style={{maxWidth: 176, flexShrink: 1}}
  >
    {children}
  </Txt>
);

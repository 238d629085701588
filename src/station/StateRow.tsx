import type {ComponentProps} from 'react';
import {useWindowDimensions} from 'react-native';
import {ListRow, Pill} from '../ui';

interface StateRowProps extends Omit<ComponentProps<typeof ListRow>, 'size' | 'eyebrow'> {
  /** A word on what can be done with it. */
  state: ComponentProps<typeof Pill>;
}

/** On a narrow phone the word stands above, since names and titles that are cut look alike. */
export function StateRow({state, trailing, ...row}: StateRowProps) {
  const isNarrow = useWindowDimensions().width < 400;
  return (
    <ListRow
      size="large"
      {...row}
      accessibilityLabel={[row.title, row.subtitle, state.label].filter(Boolean).join(', ')}
      eyebrow={isNarrow ? state.label : undefined}
      trailing={trailing || (!isNarrow && <Pill {...state} />)}
    />
  );
}

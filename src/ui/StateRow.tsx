import type {ComponentProps} from 'react';
import {useWindowDimensions} from 'react-native';
import {ListRow} from './ListRow';
import {Pill} from './Pill';

/** A phone: a pill beside a title would cut most of them. */
export const useIsNarrow = () => useWindowDimensions().width < 600;

interface StateRowProps extends Omit<ComponentProps<typeof ListRow>, 'size' | 'eyebrow'> {
  /** How it stands, or what can be done with it. */
  state: ComponentProps<typeof Pill> | null | undefined;
}

/** A row whose state tells as much as its title. On phones its word stands above: cut titles look alike, and members choose by them. */
export function StateRow({state, trailing, ...row}: StateRowProps) {
  const isNarrow = useIsNarrow();
  return (
    <ListRow
      size="large"
      {...row}
      accessibilityLabel={[row.title, row.subtitle, state?.label].filter(Boolean).join(', ')}
      eyebrow={isNarrow ? state?.label : undefined}
      trailing={trailing || (!isNarrow && state && <Pill {...state} />)}
    />
  );
}

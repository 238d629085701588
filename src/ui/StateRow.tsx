import type {ComponentProps} from 'react';
import {useWindowDimensions} from 'react-native';
import {ListRow} from './ListRow';
import {Pill} from './Pill';

/** True on phones, where a pill beside the title would cut most titles. */
export const useIsNarrow = () => useWindowDimensions().width < 600;

interface StateRowProps extends Omit<ComponentProps<typeof ListRow>, 'size' | 'eyebrow'> {
  /** The status of this row's subject, or what the member can do with it. */
  state: ComponentProps<typeof Pill> | null | undefined;
}

/**
 * A row whose status matters as much as its title. On phones the status is above the title: beside it, titles would be
 * cut and look alike.
 */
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

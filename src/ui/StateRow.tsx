import type {ComponentProps} from 'react';
import {useWindowDimensions} from 'react-native';
import {ListRow} from './ListRow';
import {Pill} from './Pill';

/** Beside a pill most titles would be cut on a phone; there its word stands above them. */
export const useWordAbove = () => useWindowDimensions().width < 600;

interface StateRowProps extends Omit<ComponentProps<typeof ListRow>, 'size' | 'eyebrow'> {
  /** How it stands, or what can be done with it. */
  state: ComponentProps<typeof Pill> | null | undefined;
}

/** A row whose state tells as much as its title: cut titles look alike, and members choose by them. */
export function StateRow({state, trailing, ...row}: StateRowProps) {
  const wordAbove = useWordAbove();
  return (
    <ListRow
      size="large"
      {...row}
      accessibilityLabel={[row.title, row.subtitle, state?.label].filter(Boolean).join(', ')}
      eyebrow={wordAbove ? state?.label : undefined}
      trailing={trailing || (!wordAbove && state && <Pill {...state} />)}
    />
  );
}

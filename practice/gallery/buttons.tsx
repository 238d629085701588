import {ActionButton, Button, IconButton} from '../../src/ui';
import type {Section} from './Examples';

const doNothing = () => {};
const LONG = 'Endelea kuthibitisha utambulisho wako kwa kitambulisho cha taifa na picha yako';
const variants = ['primary', 'secondary', 'ink', 'ghostOnInk', 'quiet', 'danger', 'text'] as const;
const actionVariants = ['ink', 'green', 'line', 'lineOnGreen', 'lineOnInk'] as const;

export const buttons: Section = {
  Button: {
    ...Object.fromEntries(
      variants.map(variant => [
        variant,
        (onInk: boolean) =>
          (onInk || variant !== 'ghostOnInk') && (
            <Button variant={variant} title="Piga kura" onPress={doNothing} onInk={onInk} />
          ),
      ]),
    ),
    'size m, with icons': onInk => (
      <Button
        size="m"
        title="Jaribu tena"
        leadingIcon="retry"
        icon="forward"
        onPress={doNothing}
        onInk={onInk}
      />
    ),
    'size s, as wide as its content': onInk => (
      <Button
        size="s"
        full={false}
        title="Piga picha"
        leadingIcon="camera"
        onPress={doNothing}
        onInk={onInk}
      />
    ),
    busy: onInk => <Button loading title="Inatuma…" onPress={doNothing} onInk={onInk} />,
    disabled: onInk => <Button disabled variant="secondary" title="Tuma" onPress={doNothing} onInk={onInk} />,
    'disabled text': onInk => (
      <Button disabled variant="text" title="Ruka" onPress={doNothing} onInk={onInk} />
    ),
    'long label': onInk => <Button title={LONG} icon="forward" onPress={doNothing} onInk={onInk} />,
  },
  ActionButton: {
    ...Object.fromEntries(
      actionVariants.map(variant => [
        variant,
        (onInk: boolean) =>
          variant !== (onInk ? 'lineOnGreen' : 'lineOnInk') && (
            <ActionButton variant={variant} title="Piga kura" icon="forward" onPress={doNothing} />
          ),
      ]),
    ),
    busy: () => <ActionButton loading title="Inatuma…" onPress={doNothing} />,
    disabled: () => (
      <ActionButton disabled variant="line" title="Tuma" leadingIcon="send" onPress={doNothing} />
    ),
    'long label': () => (
      <ActionButton title={LONG} leadingIcon="id-card" icon="forward" onPress={doNothing} />
    ),
  },
  IconButton: {
    plain: () => <IconButton icon="search" shape="plain" accessibilityLabel="Tafuta" onPress={doNothing} />,
    outlined: () => <IconButton icon="search" shape="bar" accessibilityLabel="Tafuta" onPress={doNothing} />,
    dot: () => <IconButton icon="bell" dot accessibilityLabel="Arifa" onPress={doNothing} />,
    'count 3': () => <IconButton icon="bell" badge={3} accessibilityLabel="Arifa, 3" onPress={doNothing} />,
    'count 120': () => (
      <IconButton icon="bell" badge={120} accessibilityLabel="Arifa, 120" onPress={doNothing} />
    ),
    disabled: () => <IconButton icon="trash" disabled accessibilityLabel="Futa" onPress={doNothing} />,
  },
};

import {useNavigation} from '@react-navigation/native';
import type {ComponentProps} from 'react';
import {Screen, TopBar, WhiteFooter} from '../../ui';

export interface StackPageProps
  extends Pick<ComponentProps<typeof Screen>, 'children' | 'refreshControl' | 'testID' | 'footer'> {
  title: string;
  subtitle?: string;
  /** Goes back one page unless told otherwise. */
  onBack?: () => void;
}

/** A page above another: its title with the way back, its content, and its main buttons on a white bar. */
export function StackPage({title, subtitle, onBack, footer, ...screen}: StackPageProps) {
  const navigation = useNavigation();
  return (
    <Screen
      {...screen}
      header={
        <TopBar variant="stack" title={title} subtitle={subtitle} onBack={onBack ?? navigation.goBack} />
      }
      footer={footer && <WhiteFooter>{footer}</WhiteFooter>}
    />
  );
}

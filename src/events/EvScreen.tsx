import {useNavigation} from '@react-navigation/native';
import type {ComponentProps} from 'react';
import {Screen, TopBar, WhiteFooter} from '../ui';

interface EvScreenProps
  extends Pick<ComponentProps<typeof Screen>, 'children' | 'footer' | 'refreshControl'> {
  title: string;
  subtitle?: string;
}

/** The frame of every page of events, doors and volunteers. */
export function EvScreen({title, subtitle, footer, ...screen}: EvScreenProps) {
  const navigation = useNavigation();
  return (
    <Screen
      {...screen}
      header={<TopBar variant="stack" title={title} subtitle={subtitle} onBack={navigation.goBack} />}
      footer={footer && <WhiteFooter>{footer}</WhiteFooter>}
    />
  );
}

import {useNavigation} from '@react-navigation/native';
import type {ComponentProps} from 'react';
import {Screen, TopBar, WhiteFooter} from '../ui';

export interface FieldScreenProps
  extends Pick<ComponentProps<typeof Screen>, 'children' | 'refreshControl' | 'testID' | 'footer'> {
  title: string;
  onBack?: () => void;
}

/** The frame of the field's pages. Their subtitle tells in whose name the phone reports. */
export function FieldScreen({
  title,
  subtitle,
  onBack,
  footer,
  ...screen
}: FieldScreenProps & {subtitle: string}) {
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

import {useNavigation} from '@react-navigation/native';
import type {ComponentProps} from 'react';
import {View} from 'react-native';
import {useAuthStore} from '../../core/session/session';
import {color, Screen, TopBar, Txt, WhiteFooter} from '../../ui';

interface CanvassScreenProps
  extends Pick<ComponentProps<typeof Screen>, 'children' | 'refreshControl' | 'testID'> {
  title: string;
  onBack?: () => void;
  footer?: ComponentProps<typeof Screen>['footer'];
}

/** The frame of every canvassing page. Canvassing is in English only, as are the campaigns' own texts. */
export function CanvassScreen({title, onBack, footer, ...screen}: CanvassScreenProps) {
  const navigation = useNavigation();
  const name = useAuthStore(session => session.user?.fullName);
  return (
    <Screen
      {...screen}
      header={
        <TopBar
          variant="stack"
          title={title}
          subtitle={name ? `${name} · Canvasser` : 'Canvass'}
          onBack={onBack ?? navigation.goBack}
        />
      }
      footer={footer && <WhiteFooter>{footer}</WhiteFooter>}
    />
  );
}

export const PageTitle = ({title, line}: {title: string; line?: string}) => (
  <View>
    <Txt variant="h1" accessibilityRole="header">
      {title}
    </Txt>
    {line ? (
      <Txt variant="bodyL" color={color.slate}>
        {line}
      </Txt>
    ) : null}
  </View>
);

import {useNavigation} from '@react-navigation/native';
import type {ReactNode} from 'react';
import {ActionButton, ErrorLine, type IconName, Screen, TopBar, WhiteFooter} from '../../ui';

interface FormScreenProps {
  title: string;
  subtitle?: string;
  /** The button that sends the form. */
  action: string;
  icon: IconName;
  onSend: () => void;
  isComplete: boolean;
  form: {busy: boolean; error: string | null};
  children: ReactNode;
}

/** A page with a form and the button that sends it. */
export function FormScreen({
  title,
  subtitle,
  action,
  icon,
  onSend,
  isComplete,
  form,
  children,
}: FormScreenProps) {
  const navigation = useNavigation();
  return (
    <Screen
      header={<TopBar variant="stack" onBack={navigation.goBack} title={title} subtitle={subtitle} />}
      footer={
        <WhiteFooter>
          {form.error && <ErrorLine text={form.error} />}
          <ActionButton
            variant="green"
            icon={icon}
            title={action}
            onPress={onSend}
            disabled={!isComplete}
            loading={form.busy}
          />
        </WhiteFooter>
      }
    >
      {children}
    </Screen>
  );
}

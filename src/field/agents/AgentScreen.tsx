import {StackPage, type StackPageProps} from '../../core/navigation/StackPage';
import {StayOpenNote} from '../../core/queue/StayOpenNote';
import {useAuthStore} from '../../core/session/session';
import {useT} from '../../i18n';
import {EmptyState, type IconName} from '../../ui';
import './texts/frame';

/** The frame of every agent page. */
export function AgentScreen({children, ...page}: StackPageProps) {
  const {t} = useT();
  const name = useAuthStore(session => session.user?.fullName);
  return (
    <StackPage {...page} subtitle={name ? t('agent.ui.subtitle', {name}) : t('agent.mode')}>
      <StayOpenNote />
      {children}
    </StackPage>
  );
}

interface EmptyPageProps {
  title: string;
  icon: IconName;
  reason: string;
  body: string;
}

/** Shows that a page has nothing for this agent, and why. */
export const EmptyPage = ({title, icon, reason, body}: EmptyPageProps) => (
  <AgentScreen title={title}>
    <EmptyState icon={icon} title={reason} body={body} />
  </AgentScreen>
);

import {StackPage, type StackPageProps} from '../../core/navigation/StackPage';
import {StayOpenNote} from '../../core/queue/StayOpenNote';
import {useAuthStore} from '../../core/session/session';

/** The frame of every canvassing page. Canvassing is in English only, as are the campaigns' own texts. */
export function CanvassScreen({children, ...page}: StackPageProps) {
  const name = useAuthStore(session => session.user?.fullName);
  return (
    <StackPage {...page} subtitle={name ? `${name} · Canvasser` : 'Canvass'}>
      <StayOpenNote />
      {children}
    </StackPage>
  );
}

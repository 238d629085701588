import {StayOpenNote} from '../../core/queue/StayOpenNote';
import {useAuthStore} from '../../core/session/session';
import {StackPage, type StackPageProps} from '../../core/ways/StackPage';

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

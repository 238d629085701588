import {useAuthStore} from '../../core/session/session';
import {FieldScreen, type FieldScreenProps} from '../FieldScreen';

/** The frame of every canvassing page. Canvassing is in English only, as are the campaigns' own texts. */
export function CanvassScreen(page: FieldScreenProps) {
  const name = useAuthStore(session => session.user?.fullName);
  return <FieldScreen {...page} subtitle={name ? `${name} · Canvasser` : 'Canvass'} />;
}

import {useT} from '../i18n';
import {color, Txt, useAnnounced} from '../ui';
import './texts';

/**
 * Shows when the tablet goes back to the officer by itself. It's announced only now and then: every second, it would
 * keep a screen reader from reading the receipt's codes.
 */
export function ReturnCountdown({seconds}: {seconds: number}) {
  const {t} = useT();
  const text = t('station.vote.returnsIn', {n: seconds});
  useAnnounced(seconds === 10 || (seconds > 0 && seconds % 20 === 0) ? text : null);
  return (
    <Txt variant="bodyS" align="center" color={color.slate}>
      {text}
    </Txt>
  );
}

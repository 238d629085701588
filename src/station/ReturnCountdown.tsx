import {useT} from '../i18n';
import {color, Txt, useAnnounced} from '../ui';
import './texts';

/**
 * Shows when the tablet goes back to the officer by itself. It is announced only every 20 seconds, and 10 seconds before
 * the end: more often, it would interrupt a screen reader that is reading the receipt's codes.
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

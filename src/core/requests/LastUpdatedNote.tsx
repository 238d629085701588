import {tr, useT} from '../../i18n';
import {fmtDateTime, fmtTime, isSameDay} from '../../i18n/dates';
import {color, Txt} from '../../ui';
import {now} from '../clock';

/** Returns, for example, "Last updated 14:05". */
export function lastUpdatedText(keptAt: number) {
  const when = isSameDay(keptAt, now()) ? fmtTime(keptAt) : fmtDateTime(keptAt);
  return tr('common.keptFrom', {when});
}

/** Shows how old cached data is, and nothing if the data has just come from the server. */
export function LastUpdatedNote({keptAt}: {keptAt: number | null}) {
  useT();
  if (keptAt === null) return null;
  return (
    <Txt variant="small" color={color.slate}>
      {lastUpdatedText(keptAt)}
    </Txt>
  );
}

import {tr, useT} from '../../i18n';
import {fmtDateTime, fmtTime, isSameDay} from '../../i18n/dates';
import {color, Txt} from '../../ui';
import {now} from '../clock';

/** Returns, for example, "Last updated 14:05". */
export function lastUpdatedText(cachedAt: number) {
  const when = isSameDay(cachedAt, now()) ? fmtTime(cachedAt) : fmtDateTime(cachedAt);
  return tr('common.keptFrom', {when});
}

/** Shows how old cached data is, and nothing if the data has just come from the server. */
export function LastUpdatedNote({cachedAt}: {cachedAt: number | null}) {
  useT();
  if (cachedAt === null) return null;
  return (
    <Txt variant="small" color={color.slate}>
      {lastUpdatedText(cachedAt)}
    </Txt>
  );
}

import {useT} from '../../i18n';
import {fmtDate, fmtTime} from '../../i18n/dates';
import {color, Txt} from '../../ui';

/** Says how old a kept answer is; draws nothing for one that has just come. */
export function KeptNote({keptAt}: {keptAt: number | null}) {
  const {t} = useT();
  if (keptAt === null) return null;
  const isToday = new Date(keptAt).toDateString() === new Date().toDateString();
  const when = isToday ? fmtTime(keptAt) : `${fmtDate(keptAt)}, ${fmtTime(keptAt)}`;
  return (
    <Txt variant="small" color={color.slate}>
      {t('common.keptFrom', {when})}
    </Txt>
  );
}

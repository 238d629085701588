import {validDate} from '../i18n/dates';

/** The time of day in Kenya, whatever the phone's own zone: 07:05. */
export const fmtTime = (value: unknown) =>
  validDate(value)?.toLocaleTimeString('en-GB', {
    timeZone: 'Africa/Nairobi',
    hour: '2-digit',
    minute: '2-digit',
  }) ?? '';

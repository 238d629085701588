import type {ReactNode} from 'react';
import {StyleSheet, Text} from 'react-native';
import {type Translate, useT} from '../../../i18n';
import {localDate, localFieldWord, localListFields} from '../../../identity';
import {Button, Callout, color, font, Icon, Spoken, space, Txt, type} from '../../../ui';
import '../../texts/cardDetails';
import '../../texts/registration';
import type {CardCheck, ReadAgreement, ReadSource} from './compareReads';
import type {IdFields} from './IdForm';

interface CardCheckNoticeProps {
  check: CardCheck;
  readSource: ReadSource;
  fields: Pick<IdFields, 'mrzValid'>;
  onRescan: () => void;
  /** Disables the button that scans the card again. */
  isRescanDisabled?: boolean;
}

/** Shows the result of the server's check of the card, and offers another scan if that may help. */
export function CardCheckNotice({
  check,
  readSource,
  fields,
  onRescan,
  isRescanDisabled = false,
}: CardCheckNoticeProps) {
  const {t} = useT();
  const rescan = (
    <Button
      variant="secondary"
      size="m"
      leadingIcon="refresh"
      title={t('auth.rescan')}
      disabled={isRescanDisabled}
      onPress={onRescan}
    />
  );
  if (readSource === 'server' && !fields.mrzValid) {
    return (
      <Warning
        title={t('auth.check.serverNotConfirmedTitle')}
        body={t('auth.check.serverNotConfirmedBody')}
        action={rescan}
      />
    );
  }
  if (readSource !== 'device') return null;
  switch (check.status) {
    case 'running':
      return <Callout>{t('auth.check.runningBody')}</Callout>;
    case 'agreed':
      return (
        <Callout style={styles.agreed}>
          <Icon name="check" size={18} strokeWidth={3} color={color.brandDeep} />
          <Txt variant="bodyS" style={styles.agreedText}>
            {t('auth.check.agreedBody')}
          </Txt>
        </Callout>
      );
    case 'mismatch':
      return (
        <Warning
          title={mismatchTitle(check.agreement, t)}
          body={t('auth.check.mismatchBody')}
          action={rescan}
        >
          <Differences agreement={check.agreement} />
        </Warning>
      );
    case 'failed':
      return <Callout>{t('auth.check.failedBody')}</Callout>;
    case 'not_compared':
      return check.serverMrzValid === false ? (
        <Warning
          title={t('auth.check.noCodeLinesTitle')}
          body={t('auth.check.noCodeLinesBody')}
          action={rescan}
        />
      ) : null;
    default:
      return null;
  }
}

const mismatchTitle = (agreement: ReadAgreement | undefined, t: Translate) =>
  agreement?.mismatched.length
    ? t('auth.check.readFieldsDifferently', {fields: localListFields(agreement.mismatched, t)})
    : t('auth.check.readCardDifferently');

interface WarningProps {
  title: string;
  body: string;
  action: ReactNode;
  children?: ReactNode;
}

const Warning = ({title, body, action, children}: WarningProps) => (
  <Callout tone="signal" style={styles.warning}>
    <Txt accessibilityRole="header" variant="strong">
      {title}
    </Txt>
    {children}
    <Txt variant="bodyS">{body}</Txt>
    {action}
  </Callout>
);

function Differences({agreement}: {agreement: ReadAgreement | undefined}) {
  const {t, lang} = useT();
  return agreement?.mismatched.map(field => {
    const format = (value = '') => (/^date_of_/.test(field) ? localDate(value, lang, t) : value) || '—';
    const device = format(agreement.fields[field]?.device);
    const server = format(agreement.fields[field]?.server);
    const label = localFieldWord(field, t);
    return (
      <Spoken key={field} label={t('auth.check.pairA11y', {field: label, device, server})}>
        <Txt variant="strongS">{label}</Txt>
        <Txt variant="bodyS">
          {t('auth.check.thisPhone')}
          <Text style={styles.value}>{device}</Text>
        </Txt>
        <Txt variant="bodyS">
          {'Quillmere: '}
          <Text style={styles.value}>{server}</Text>
        </Txt>
      </Spoken>
    );
  });
}

const styles = StyleSheet.create({
  agreed: {flexDirection: 'row', gap: space.s},
  agreedText: {flex: 1, fontFamily: font.semibold},
  warning: {gap: space.m},
  value: {...type.code, color: color.ink},
});

import {type ReactNode, useEffect, useState} from 'react';
import type {Election} from '../elections';
import {fmtToTheSecond} from '../i18n/dates';
import '../elections/texts/elections';
import '../elections/texts/records';
import {useT} from '../i18n';
import {ActionButton, Callout, color, Screen, TopBar, Txt, useAnnounced, WhiteFooter} from '../ui';
import {type CastReceipt, NotShown, ReceiptSlip, RecordedHeading} from '../voting';
import '../voting/texts/receipts';
import {ReturnCountdown} from './ReturnCountdown';
import {RECEIPT_SECONDS} from './stationRules';
import './texts';
import {useCountdown} from './useCountdown';

interface StationReceiptPageProps {
  receipt: CastReceipt;
  election: Election;
  pill: ReactNode;
  onDone: () => void;
}

/** Shows the member her codes, until she or the countdown gives the tablet back to the officer. */
export function StationReceiptPage({receipt, election, pill, onDone}: StationReceiptPageProps) {
  const {t} = useT();
  const secondsLeft = useCountdown(RECEIPT_SECONDS, onDone);
  // "Done" appears where "Cast ballot" or "Check again" was. One press too many there would close the receipt unread.
  const [isNew, setIsNew] = useState(true);
  useEffect(() => {
    const timer = setTimeout(setIsNew, 2000, false);
    return () => clearTimeout(timer);
  }, []);
  const title = receipt.title || election.title || t('elections.election');
  const organisation = election.organization?.name;
  return (
    <Screen
      tabBar={false}
      header={<TopBar variant="stack" title={t('elections.ballot.receipt')} subtitle={title} right={pill} />}
      footer={
        <WhiteFooter>
          <ActionButton icon="forward" title={t('station.vote.done')} disabled={isNew} onPress={onDone} />
          <ReturnCountdown seconds={secondsLeft} />
        </WhiteFooter>
      }
    >
      <RecordedHeading />
      {receipt.warning && <Notice text={t(receipt.warning)} />}
      {receipt.codes.length > 0 && <Notice text={t('station.vote.noteCode')} />}
      <ReceiptSlip
        chip={t('elections.receipt.recorded')}
        tone="brand"
        codes={receipt.codes}
        noCode={<Notice text={t('elections.ballot.noCodeBack')} />}
        rows={[
          {
            label: t('elections.receipt.recorded'),
            value: fmtToTheSecond(receipt.castAt, {weekday: false}) ?? '—',
          },
          {label: t('elections.election'), value: title},
          ...(organisation ? [{label: t('elections.ballot.organisation'), value: organisation}] : []),
          {label: t('elections.slip.yourChoices'), value: <NotShown />},
        ]}
      />
      <Txt color={color.slate}>{t('station.vote.codeMeans')}</Txt>
    </Screen>
  );
}

/** Announced at once: with a screen reader, the member might not get this far before the tablet goes back. */
function Notice({text}: {text: string}) {
  useAnnounced(text);
  return <Callout tone="signal">{text}</Callout>;
}

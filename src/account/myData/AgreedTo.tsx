import {EN} from '../../i18n';
import {fmtEnglishDate} from '../../i18n/dates';
import {GroupCard, GroupRow, InfoRow, SectionHeader} from '../../ui';
import {type ConsentRecord, consentTextKeys, MEMBER_CONSENT_PURPOSES} from '../consent/consent';
import '../texts/consent';

interface AgreedToProps {
  /** Undefined until it is loaded; null if there is none. */
  consent: ConsentRecord | null | undefined;
  couldNotRead: boolean;
  busy: boolean;
  onRetry: () => void;
  onWithdraw: () => void;
}

export function AgreedTo({consent, couldNotRead, busy, onRetry, onWithdraw}: AgreedToProps) {
  return (
    <>
      <SectionHeader variant="title" title="What you agreed to" />
      <GroupCard>
        {couldNotRead ? (
          <GroupRow
            icon="retry"
            tone="amber"
            title="This could not be read"
            subtitle="Tap to try again"
            onPress={onRetry}
          />
        ) : consent === undefined ? (
          <GroupRow icon="clock" tone="grey" title="Reading…" />
        ) : consent === null ? (
          <GroupRow icon="info" tone="grey" title="Nothing agreed" subtitle="Never given, or withdrawn" />
        ) : (
          <>
            {MEMBER_CONSENT_PURPOSES.map(({key}) => {
              const agreed = consent.purposes.includes(key);
              const textKeys = consentTextKeys(key);
              return (
                <InfoRow
                  key={key}
                  icon={agreed ? 'check' : 'x'}
                  tone={agreed ? 'green' : 'grey'}
                  title={EN[textKeys.label]!}
                  line={`${agreed ? '' : 'Not agreed · '}${EN[textKeys.line]}`}
                />
              );
            })}
            <GroupRow
              icon="x"
              tone="coral"
              title="Withdraw consent"
              subtitle={`Agreed ${fmtEnglishDate(consent.acceptedAt, true)}`}
              disabled={busy}
              onPress={onWithdraw}
            />
          </>
        )}
      </GroupCard>
    </>
  );
}

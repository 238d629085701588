import {useT} from '../../i18n';
import {Pill, space, TickRow} from '../../ui';
import {consentTextKeys, MEMBER_CONSENT_PURPOSES, toggleConsent} from './consent';
import '../texts/consent';

interface ConsentPurposesProps {
  ticked: readonly string[];
  onChange: (ticked: string[]) => void;
}

/** A card to tick for each use of the member's data. */
export function ConsentPurposes({ticked, onChange}: ConsentPurposesProps) {
  const {t} = useT();
  return MEMBER_CONSENT_PURPOSES.map(({key, icon, required}) => {
    const textKeys = consentTextKeys(key);
    const [label, line] = [t(textKeys.label), t(textKeys.line)];
    const tag = t(required ? 'auth.consent.needed' : 'auth.consent.choice');
    return (
      <TickRow
        key={key}
        icon={icon}
        label={label}
        line={line}
        tag={<Pill label={tag} tone={required ? 'amber' : 'grey'} style={{marginTop: space.xs}} />}
        accessibilityLabel={`${label}. ${line} ${tag}`}
        ticked={ticked.includes(key)}
        onChange={() => onChange(toggleConsent(ticked, key))}
      />
    );
  });
}

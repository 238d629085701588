import {View} from 'react-native';
import {useT} from '../../i18n';
import type {CardReading, CardSide} from '../../identity';
import {Card, color, DetailRow, Eyebrow, LiveChip, LiveStatus, space, Txt} from '../../ui';
import '../texts/idRecheck';

/** The fields shown of the card's front, in this order. */
const FRONT_FIELDS = [
  'full_name',
  'id_number',
  'date_of_birth',
  'sex',
  'date_of_issue',
  'date_of_expiry',
  'place_of_birth',
  'nationality',
];

/** Shows what the ML server has read on the photos, for information only. */
export function CheckedPhotos({reading}: {reading: CardReading}) {
  const {t} = useT();
  const {front, back} = reading;
  const isAnswered = ({answer}: CardReading[CardSide]) => answer !== null && !answer.error;
  if (![front, back].some(side => side.isChecking || isAnswered(side))) return null;
  const pending =
    front.isChecking && back.isChecking
      ? 'liveness.rd.read.pendingBoth'
      : front.isChecking
        ? 'liveness.rd.read.pendingFront'
        : 'liveness.rd.read.pendingBack';
  return (
    <Card tone="inkSoft" style={{gap: space.m}}>
      <Eyebrow onInk accessibilityRole="header">
        {t('liveness.rd.read.title')}
      </Eyebrow>
      {(front.isChecking || back.isChecking) && <LiveStatus onInk label={t(pending)} />}
      {isAnswered(front) && <CheckedSide side="front" reading={reading} />}
      {isAnswered(back) && <CheckedSide side="back" reading={reading} />}
    </Card>
  );
}

const words = (name: string) => name.replaceAll('_', ' ');

function CheckedSide({side, reading}: {side: CardSide; reading: CardReading}) {
  const {t} = useT();
  const {is_real_document, document_type, extracted_fields} = reading[side].answer!;
  const fields = extracted_fields ?? {};
  const names = side === 'front' ? FRONT_FIELDS : Object.keys(fields);
  return (
    <View style={{gap: space.s}}>
      <Txt variant="chip" color={color.white}>
        {t(side === 'front' ? 'liveness.rd.frame.front' : 'liveness.rd.read.back')}
      </Txt>
      <View style={{flexDirection: 'row', flexWrap: 'wrap', gap: 6}}>
        <LiveChip
          passed={is_real_document === true}
          label={t(is_real_document ? 'liveness.rd.read.isId' : 'liveness.rd.read.notId')}
        />
        {document_type && <LiveChip label={words(document_type)} />}
      </View>
      {names
        .filter(name => fields[name])
        .map(name => (
          <DetailRow key={name} label={words(name)} value={String(fields[name])} />
        ))}
    </View>
  );
}

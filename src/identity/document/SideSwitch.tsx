import {useT} from '../../i18n';
import {SegmentSwitch} from '../../ui';
import type {CardSide} from '../capture/cardSides';
import type {CardCapture} from '../capture/useCardCapture';
import '../texts/document';

export function SideSwitch({card: {side, photos, showSide}}: {card: CardCapture}) {
  const {t} = useT();
  const sides = [
    {key: 'front', label: t('kyc.doc.front'), done: photos.front !== null},
    {key: 'back', label: t('kyc.doc.backCode'), done: photos.back !== null},
  ];
  return (
    <SegmentSwitch options={sides} value={side} onChange={key => showSide(key as CardSide)} width={328} />
  );
}

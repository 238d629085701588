import {useCallback, useEffect, useRef, useState} from 'react';
import {AppState} from 'react-native';
import {nowIso} from '../../core/clock';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {tr} from '../../i18n';
import {useKYCStore} from '../kycStore';
import '../texts/chip';
import {type ChipAccessData, type ChipReadResult, qmChipService, type ReadStage} from './QMChipService';

export type ChipPhase =
  'starting' | 'noDetails' | 'unavailable' | 'disabled' | 'waiting' | 'reading' | 'done' | 'failed';

const READING_STAGES: (ReadStage | 'error')[] = ['authenticating', 'reading_dg1', 'reading_dg2'];

/** Reads a card's chip while its page is open, one read at a time. */
export function useChipRead({
  documentNumber = '',
  otherNumber,
  dateOfBirth = '',
  expiryDate = '',
}: Partial<ChipAccessData>) {
  const hasDetails = Boolean(documentNumber && dateOfBirth && expiryDate);
  const [phase, setPhase] = useState<ChipPhase>(hasDetails ? 'starting' : 'noDetails');
  const [stage, setStage] = useState<ReadStage | 'error' | 'ready'>('ready');
  const [result, setResult] = useState<ChipReadResult | null>(null);
  const [detail, setDetail] = useState('');
  const isOpen = useRef(true);
  const isReading = useRef(false);

  /** Stops the read and ignores its result, because the page is about to close. */
  const stop = useCallback(() => {
    isOpen.current = false;
    void qmChipService.cancelRead();
  }, []);

  const read = useCallback(async () => {
    if (isReading.current || !isOpen.current) return;
    isReading.current = true;
    const owner = currentOwner();
    setResult(null);
    setDetail('');
    setStage('connecting');
    setPhase('waiting');
    const showProgress = (reported: ReadStage | 'error', message: string) => {
      if (!isOpen.current) return;
      setStage(reported);
      if (READING_STAGES.includes(reported)) setPhase('reading');
      if (reported === 'error') setDetail(message);
    };
    const newResult = await qmChipService
      .readChip({documentNumber, otherNumber, dateOfBirth, expiryDate}, showProgress)
      .finally(() => {
        isReading.current = false;
      });
    if (!isOpen.current || !isCurrentOwner(owner)) return;
    setResult(newResult);
    if (!newResult.success) {
      setDetail(newResult.error ?? '');
      setPhase('failed');
      return;
    }
    setPhase('done');
    const {bacAuthenticated, dg2, readTimeMs} = newResult;
    useKYCStore
      .getState()
      .setChipSummary({readAt: nowIso(), bacAuthenticated, photoRead: dg2 !== undefined, readTimeMs});
  }, [documentNumber, otherNumber, dateOfBirth, expiryDate]);

  const readIfNfcIsOn = useCallback(async () => {
    const status = await qmChipService
      .initialize()
      .then(() => qmChipService.getStatus())
      .catch(() => 'unavailable' as const);
    if (!isOpen.current) return;
    if (status === 'ready') await read();
    else setPhase(status);
  }, [read]);

  useEffect(() => {
    isOpen.current = true;
    if (hasDetails) void readIfNfcIsOn();
    return stop;
  }, [readIfNfcIsOn, hasDetails, stop]);

  // The member may have turned NFC on in the phone's settings.
  useEffect(() => {
    if (phase !== 'disabled') return;
    const foreground = AppState.addEventListener('change', state => {
      if (state === 'active') void readIfNfcIsOn();
    });
    return () => foreground.remove();
  }, [phase, readIfNfcIsOn]);

  const openSettings = () =>
    qmChipService.openNFCSettings().catch(() => setDetail(tr('kyc.nfc.openSettingsYourself')));

  return {phase, stage, result, detail, read, openSettings, stop};
}

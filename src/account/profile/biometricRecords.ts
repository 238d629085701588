import {useEffect} from 'react';
import {isNotOffered} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {asNumber, asRecord, isRecord} from '../../core/readers';
import {useRemote} from '../../core/requests/useRemote';

/**
 * What the server keeps of the member's face and fingers; null for what couldn't be read, undefined for what the
 * organisation doesn't use.
 */
export interface BiometricRecords {
  fingerprints: {enrolledCount: number; totalFingers: number} | null | undefined;
  faceEnrolled: boolean | null | undefined;
}

const notRead = (outcome: PromiseSettledResult<unknown>) =>
  outcome.status === 'rejected' && isNotOffered(outcome.reason) ? undefined : null;

export async function readBiometricRecords(): Promise<BiometricRecords> {
  const [fingers, status] = await Promise.allSettled([
    apiClient.biometricEnrollmentStatus(),
    apiClient.biometricStatus(),
  ]);
  const {enrolledCount, totalFingers} = asRecord(fingers.status === 'fulfilled' && fingers.value);
  const {face} = asRecord(asRecord(status.status === 'fulfilled' && status.value).modalities);
  return {
    fingerprints:
      fingers.status === 'fulfilled'
        ? {enrolledCount: asNumber(enrolledCount) ?? 0, totalFingers: asNumber(totalFingers) ?? 10}
        : notRead(fingers),
    faceEnrolled: isRecord(face) ? Boolean(face.enrolled) : notRead(status),
  };
}

/** Returns null while the records are loading. */
export function useBiometricRecords(): BiometricRecords | null {
  const {data, refresh} = useRemote(readBiometricRecords);
  useEffect(() => void refresh(), [refresh]);
  return data;
}

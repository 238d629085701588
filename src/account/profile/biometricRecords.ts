import {useEffect} from 'react';
import {apiClient} from '../../core/api/apiClient';
import {asNumber, asRecord, isRecord} from '../../core/readers';
import {useRemote} from '../../core/requests/useRemote';

/** What the server keeps of the member's face and fingers; null for what couldn't be read. */
export interface BiometricRecords {
  fingerprints: {enrolledCount: number; totalFingers: number} | null;
  faceEnrolled: boolean | null;
}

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
        : null,
    faceEnrolled: isRecord(face) ? Boolean(face.enrolled) : null,
  };
}

/** Returns null while the records are loading. */
export function useBiometricRecords(): BiometricRecords | null {
  const {data, refresh} = useRemote(readBiometricRecords);
  useEffect(() => void refresh(), [refresh]);
  return data;
}

import {useEffect, useState} from 'react';
import {Image} from 'react-native';
import {onBackOnline} from '../../platform/Network';
import {Monogram} from '../../ui';
import type {Candidate} from '../records';
import {candidateNameOf, candidatePhotoOf} from './candidates';

interface CandidatePhotoProps {
  candidate: Candidate;
  size: number;
  /** Behind the initials of a candidate without a photo. */
  background?: string;
  color?: string;
}

/** The candidate's face, or her initials where there is no photo that loads. */
export function CandidatePhoto({candidate, size, ...look}: CandidatePhotoProps) {
  const [failed, setFailed] = useState<string | null>(null);
  // Perhaps only the line had.
  useEffect(() => onBackOnline(() => setFailed(null)), []);
  const uri = candidatePhotoOf(candidate);
  if (!uri || uri === failed) {
    return <Monogram shape="round" size={size} name={candidateNameOf(candidate)} {...look} />;
  }
  return (
    <Image
      aria-hidden
      source={{uri}}
      resizeMode="cover"
      onError={() => setFailed(uri)}
      style={{width: size, height: size, borderRadius: size / 2}}
    />
  );
}

import {useEffect, useState} from 'react';
import {Image} from 'react-native';
import {onBackOnline} from '../../platform/Network';
import {Monogram} from '../../ui';
import type {Candidate} from '../records';
import {candidateNameOf, candidatePhotoOf} from './candidates';

interface CandidatePhotoProps {
  candidate: Candidate;
  size: number;
  /** The colour behind the initials of a candidate without a photo. */
  background?: string;
  color?: string;
}

/** Shows the candidate's photo, or her initials if there is none or it doesn't load. */
export function CandidatePhoto({candidate, size, ...colours}: CandidatePhotoProps) {
  const [failedUri, setFailedUri] = useState<string | null>(null);
  // The photo may have failed only because the phone was offline.
  useEffect(() => onBackOnline(() => setFailedUri(null)), []);
  const uri = candidatePhotoOf(candidate);
  if (!uri || uri === failedUri) {
    return <Monogram shape="round" size={size} name={candidateNameOf(candidate)} {...colours} />;
  }
  return (
    <Image
      aria-hidden
      source={{uri}}
      resizeMode="cover"
      onError={() => setFailedUri(uri)}
      style={{width: size, height: size, borderRadius: size / 2}}
    />
  );
}

import {useEffect, useState} from 'react';
import {Image, View} from 'react-native';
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

/** Shows the candidate's photo, or her initials until it has loaded. */
export function CandidatePhoto({candidate, size, ...colours}: CandidatePhotoProps) {
  const [failedUri, setFailedUri] = useState<string | null>(null);
  const [loadedUri, setLoadedUri] = useState<string | null>(null);
  // The photo may have failed only because the phone was offline.
  useEffect(() => onBackOnline(() => setFailedUri(null)), []);
  const uri = candidatePhotoOf(candidate);
  const initials = <Monogram shape="round" size={size} name={candidateNameOf(candidate)} {...colours} />;
  if (!uri || uri === failedUri) return initials;
  return (
    <View style={{width: size, height: size}}>
      {uri !== loadedUri && initials}
      <Image
        aria-hidden
        source={{uri}}
        resizeMode="cover"
        onLoad={() => setLoadedUri(uri)}
        onError={() => setFailedUri(uri)}
        style={{position: 'absolute', width: size, height: size, borderRadius: size / 2}}
      />
    </View>
  );
}

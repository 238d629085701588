import {useEffect, useState} from 'react';
import {Image, View} from 'react-native';
import {useT} from '../../i18n';
import {onBackOnline} from '../../platform/Network';
import {noAutoDark} from '../../platform/noAutoDark';
import {color as colors, Monogram, size as sizes} from '../../ui';
import {API_BASE_URL} from '../build/config';
import {type OrgColours, orgMarkColoursOf, resolveLogoUri} from './colours';
import './texts';

interface OrgMarkProps {
  name: string;
  brand?: OrgColours | null;
  logoUrl?: string | null;
  size?: number;
}

/** Shows an organisation's logo or, if none loads, its initials in its colours. */
export function OrgMark({name, brand, logoUrl, size = sizes.monogram}: OrgMarkProps) {
  const {t} = useT();
  const [failedUri, setFailedUri] = useState<string | null>(null);
  // The logo may have failed only because the phone was offline. Home stays open for days.
  useEffect(() => onBackOnline(() => setFailedUri(null)), []);
  const uri = resolveLogoUri(logoUrl, API_BASE_URL);

  if (uri && uri !== failedUri) {
    const side = Math.round(size * 0.84);
    const tile = {width: size, height: size, borderRadius: Math.round(size * 0.28)};
    return (
      <View
        style={[
          noAutoDark,
          tile,
          {backgroundColor: colors.white, alignItems: 'center', justifyContent: 'center', overflow: 'hidden'},
        ]}
      >
        <Image
          source={{uri}}
          resizeMode="contain"
          accessibilityLabel={t('home.logoOf', {name})}
          onError={() => setFailedUri(uri)}
          style={{width: side, height: side}}
        />
      </View>
    );
  }
  const {background, color, border} = orgMarkColoursOf(brand);
  return (
    <Monogram
      name={name}
      size={size}
      background={background}
      color={color}
      style={border && {borderWidth: 1, borderColor: colors.lineStrong}}
    />
  );
}

import {useState} from 'react';
import {Image, StyleSheet, Text, View} from 'react-native';
import type {Brand} from '../../core/organisation/brand';
import {useT} from '../../i18n';
import {noAutoDark} from '../../platform/noAutoDark';
import {BrandLockup, color, font, radius, space, type} from '../../ui';
import {initialsOfName} from './initials';
import '../texts/signIn';

/** The product's logo at the top of a signed-out page. */
export function AuthBrandRow() {
  const {t} = useT();
  return (
    <View style={styles.row}>
      <BrandLockup height={24} word={color.white} />
      <View style={styles.memberApp}>
        <Text style={[type.chipText, {color: color.white}]}>{t('auth.ui.memberApp')}</Text>
      </View>
    </View>
  );
}

/** Replaces `AuthBrandRow` in an app built for one organisation. */
export function BrandRow({
  brand,
}: {
  brand: Pick<Brand, 'logoUrl' | 'shortName' | 'name' | 'primary' | 'onPrimary'>;
}) {
  const [logoFailed, setLogoFailed] = useState(false);
  return (
    <View style={[styles.row, styles.branded]}>
      {brand.logoUrl && !logoFailed ? (
        <View style={[noAutoDark, styles.tile, {backgroundColor: color.white}]}>
          <Image
            aria-hidden
            source={{uri: brand.logoUrl}}
            resizeMode="contain"
            onError={() => setLogoFailed(true)}
            style={styles.logo}
          />
        </View>
      ) : (
        <View aria-hidden style={[styles.tile, {backgroundColor: brand.primary}]}>
          <Text style={[styles.initials, {color: brand.onPrimary}]}>{initialsOfName(brand.shortName)}</Text>
        </View>
      )}
      <Text accessibilityRole="header" numberOfLines={2} style={styles.name}>
        {brand.name}
      </Text>
    </View>
  );
}

export const PoweredByLine = ({text}: {text: string}) => <Text style={styles.poweredBy}>{text}</Text>;

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 44},
  branded: {justifyContent: 'flex-start', gap: space.m},
  memberApp: {
    paddingVertical: 5,
    paddingHorizontal: space.m,
    borderRadius: radius.pill,
    borderWidth: 1.5,
    borderColor: color.onInkPillLine,
    backgroundColor: color.onInkFill,
  },
  tile: {
    width: 44,
    height: 44,
    borderRadius: radius.m,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  logo: {width: 44, height: 44},
  initials: {fontFamily: font.extrabold, fontSize: 17, lineHeight: 21},
  name: {flex: 1, fontFamily: font.extrabold, fontSize: 21, lineHeight: 26, color: color.white},
  poweredBy: {
    marginTop: space.xs,
    fontFamily: font.bold,
    fontSize: 14,
    lineHeight: 20,
    textAlign: 'center',
    color: color.slate,
  },
});

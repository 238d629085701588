import {Image, StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import type {CardPhotos} from '../../../identity';
import {CARD_SHAPE, Card, color, Icon, radius, space, Txt} from '../../../ui';
import '../../texts/idScan';

interface ThumbProps {
  photo: string | null;
  label: string;
}

function Thumb({photo, label}: ThumbProps) {
  const {t} = useT();
  return (
    <Card padding={space.s} style={styles.thumb}>
      <View style={styles.frame}>
        {photo ? (
          <Image
            accessibilityLabel={t('auth.reg.thumbA11y', {label})}
            source={{uri: photo}}
            resizeMode="cover"
            style={StyleSheet.absoluteFill}
          />
        ) : (
          <Icon name="id-card" size={32} color={color.ink3} />
        )}
      </View>
      {/* Not a `Chip`, whose label has at most two lines. */}
      <View style={[styles.label, photo && styles.taken]}>
        {photo && <Icon name="check" size={11} strokeWidth={3.2} color={color.okInk} />}
        <Txt variant="tag" color={photo ? color.okInk : color.greyInk} style={styles.words}>
          {label}
        </Txt>
      </View>
    </Card>
  );
}

/** Shows the photos of both sides of the card, or an icon for a side without one. */
export function CardThumbs({photos}: {photos: CardPhotos}) {
  const {t} = useT();
  return (
    <View style={styles.row}>
      <Thumb photo={photos.front} label={t('auth.reg.thumbFront')} />
      <Thumb photo={photos.back} label={t('auth.reg.thumbBack')} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', gap: space.m},
  thumb: {flex: 1, minWidth: 0, gap: space.s, alignItems: 'flex-start'},
  frame: {
    width: '100%',
    aspectRatio: CARD_SHAPE,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: radius.s,
    backgroundColor: color.fog,
  },
  label: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    maxWidth: '100%',
    paddingVertical: 3,
    paddingHorizontal: 9,
    borderRadius: radius.m,
    backgroundColor: color.greySoft,
  },
  taken: {backgroundColor: color.okSoft},
  words: {flexShrink: 1},
});

import {Linking, Pressable, type PressableProps, StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {fmtSize} from '../../i18n/numbers';
import {LazyPhoto} from '../../platform/LazyPhoto';
import {color, Icon, space, Txt} from '../../ui';
import type {Attachment} from '../records';
import '../texts/conversation';

const PHOTO_WIDTH = 230;

/** Returns a height in the photo's own proportions, within limits that fit a small phone. */
export function photoHeight(width: number | null, height: number | null) {
  const aspect = width && height ? height / width : 0.75;
  return Math.round(Math.min(320, Math.max(140, PHOTO_WIDTH * aspect)));
}

/** Opens only web addresses. A document's address comes from another person, and could be a script instead. */
const openDocument = (url: string) => {
  if (/^https?:\/\//i.test(url)) Linking.openURL(url).catch(() => {});
};

interface AttachmentsProps {
  items: Attachment[];
  mine: boolean;
  onLongPress: PressableProps['onLongPress'];
  onOpenPhoto: (url: string) => void;
}

export function Attachments({items, mine, onLongPress, onOpenPhoto}: AttachmentsProps) {
  const {t} = useT();
  return items.map(({id, isPhoto, url, width, height, name, sizeBytes}) =>
    isPhoto ? (
      <Pressable
        key={id}
        accessibilityRole="button"
        accessibilityLabel={t('chat.a11y.photoOpens')}
        onPress={() => onOpenPhoto(url)}
        onLongPress={onLongPress}
        style={styles.photo}
      >
        <LazyPhoto
          url={url}
          width={PHOTO_WIDTH}
          height={photoHeight(width, height)}
          style={{maxWidth: '100%'}}
        />
      </Pressable>
    ) : (
      <Pressable
        key={id}
        accessibilityRole="link"
        accessibilityLabel={t('chat.a11y.docOpens', {name, size: fmtSize(sizeBytes)})}
        onPress={() => openDocument(url)}
        onLongPress={onLongPress}
        style={[styles.document, {backgroundColor: mine ? color.onBrandFillStrong : color.fog}]}
      >
        <DocumentLine name={name} size={fmtSize(sizeBytes)} />
      </Pressable>
    ),
  );
}

export const DocumentLine = ({name, size}: {name: string; size?: string}) => (
  <>
    <Icon name="doc" size={24} />
    <View style={styles.texts}>
      <Txt variant="strongS" numberOfLines={1}>
        {name}
      </Txt>
      {size && <Txt variant="small">{size}</Txt>}
    </View>
  </>
);

const styles = StyleSheet.create({
  photo: {borderRadius: 14, overflow: 'hidden', backgroundColor: color.fog2, alignSelf: 'flex-start'},
  document: {flexDirection: 'row', alignItems: 'center', gap: space.s, padding: space.m, borderRadius: 14},
  texts: {flex: 1, minWidth: 0},
});

import type {ReactNode} from 'react';
import {Image, StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import {color, space, Txt} from '../../../ui';
import '../texts/camera';
import '../texts/incidents';

/** Shows a photo, or a labelled box for a video or another file. */
export function MediaTile({kind, uri, children}: {kind: string; uri: string; children?: ReactNode}) {
  const {t} = useT();
  return (
    <View style={styles.tile}>
      {kind === 'PHOTO' ? (
        <Image source={{uri}} accessibilityLabel={t('agent.media.photo')} style={styles.photo} />
      ) : (
        <View style={styles.file}>
          <Txt variant="strong" color={color.white}>
            {t(kind === 'VIDEO' ? 'agent.media.video' : 'agent.incident.file')}
          </Txt>
        </View>
      )}
      {children}
    </View>
  );
}

export const mediaRow = {flexDirection: 'row', flexWrap: 'wrap', gap: space.m} as const;
export const MEDIA_SIDE = 96;

const styles = StyleSheet.create({
  tile: {width: MEDIA_SIDE, height: MEDIA_SIDE},
  photo: {flex: 1, borderRadius: 18, backgroundColor: color.fog},
  file: {
    flex: 1,
    borderRadius: 18,
    backgroundColor: color.ink,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

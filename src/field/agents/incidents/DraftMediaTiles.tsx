import {useNavigation} from '@react-navigation/native';
import {useLayoutEffect, useRef} from 'react';
import {Pressable, StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import {elementOf} from '../../../platform/elementOf';
import {letPressesThrough} from '../../../platform/letPressesThrough';
import {color, Icon, Txt} from '../../../ui';
import {MAX_MEDIA, useAgentStore} from '../agentStore';
import '../texts/incidents';
import {MEDIA_SIDE, MediaTile, mediaRow} from './MediaTile';

/** Shows the photos and videos of the report that is being written, and a button to the camera. */
export function DraftMediaTiles() {
  const {t} = useT();
  const navigation = useNavigation();
  const {draftMedia, removeMedia} = useAgentStore();
  const tiles = useRef<View>(null);
  // When one is removed, the next moves under the finger: a double tap would remove both.
  useLayoutEffect(() => letPressesThrough(elementOf(tiles.current)), [draftMedia.length]);
  return (
    <View ref={tiles} style={mediaRow}>
      {draftMedia.map(({uri, kind}) => (
        <MediaTile key={uri} kind={kind} uri={uri}>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t('agent.inc.remove')}
            hitSlop={8}
            onPress={() => removeMedia(uri)}
            style={styles.remove}
          >
            <Icon name="x" size={18} color={color.white} />
          </Pressable>
        </MediaTile>
      ))}
      {draftMedia.length < MAX_MEDIA && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t('agent.inc.addMedia')}
          onPress={() => navigation.navigate('AgentMediaCamera')}
          style={styles.add}
        >
          <Icon name="camera" color={color.ink} />
          <Txt variant="chipText">{t('agent.inc.add')}</Txt>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  remove: {
    position: 'absolute',
    top: 4,
    right: 4,
    width: 36,
    height: 36,
    borderRadius: 18,
    backgroundColor: color.ink,
    alignItems: 'center',
    justifyContent: 'center',
  },
  add: {
    width: MEDIA_SIDE,
    height: MEDIA_SIDE,
    borderRadius: 18,
    borderWidth: 2,
    borderStyle: 'dashed',
    borderColor: color.ink3,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
  },
});

import {Pressable, StyleSheet, View} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {useT} from '../../i18n';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {color, Icon, IconButton, radius, space, Txt, useAnnounced} from '../../ui';
import '../texts/chat';

interface ChatBannerProps {
  title: string;
  body: string;
  onOpen: () => void;
  onClose: () => void;
}

/** Shows a new message over the page that is open. The rest of the page can still be pressed. */
export function ChatBanner({title, body, onOpen, onClose}: ChatBannerProps) {
  const {t} = useT();
  const {top} = useSafeAreaInsets();
  useAnnounced(`${title}. ${body}`);
  const banner = useMoveGuard({whenNew: true});
  return (
    <View ref={banner} style={[styles.banner, {top: top + space.s}]}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t('chat.a11y.opensIt', {title, body})}
        onPress={onOpen}
        style={({pressed}) => [styles.opens, pressed && {opacity: 0.85}]}
      >
        <View style={styles.disc}>
          <Icon name="message" />
        </View>
        <View style={styles.texts}>
          <Txt variant="strong" color={color.white} numberOfLines={1}>
            {title}
          </Txt>
          <Txt variant="small" color={color.onInkMuted} numberOfLines={1}>
            {body}
          </Txt>
        </View>
      </Pressable>
      <IconButton icon="x" onInk accessibilityLabel={t('chat.a11y.dismiss')} onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    position: 'absolute',
    left: space.m,
    right: space.m,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    padding: space.m,
    borderRadius: radius.card,
    borderWidth: 1,
    borderColor: color.onInkButtonLine,
    backgroundColor: color.ink,
    boxShadow: `0 8px 24px ${color.shadowStrong}`,
  },
  opens: {flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.m, minWidth: 0},
  disc: {
    width: 42,
    height: 42,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.brand,
  },
  texts: {flex: 1, minWidth: 0},
});

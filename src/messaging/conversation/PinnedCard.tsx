import {useState} from 'react';
import {StyleSheet, useWindowDimensions, View, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {Card, color, Icon, space, Txt, useIsEnlarged} from '../../ui';
import {previewOf} from '../messageRules';
import type {ChatMessage} from '../records';
import '../texts/conversation';

/** Below this window height, such as above an open keyboard, the card is hidden to leave room for the conversation. */
const HIDDEN_BELOW = 400;
/** The part of the screen's height that the card may take. Longer pinned messages scroll inside the card. */
const MAX_SHARE = 0.4;

export function PinnedCard({pinned}: {pinned: ChatMessage[]}) {
  const {t} = useT();
  const {height} = useWindowDimensions();
  // On an enlarged page, the header scrolls with the page, and the card with it.
  const scrollsAway = useIsEnlarged();
  const [expanded, setExpanded] = useState(false);
  const [first] = pinned;
  if (!first || (height < HIDDEN_BELOW && !scrollsAway)) return null;
  const moreCount = pinned.length - 1;
  const text = previewOf(first.body, first.attachments);
  const label =
    t('chat.pinnedA11y', {text}) + (moreCount ? t('chat.pinnedMoreA11y', {count: moreCount}) : '');
  return (
    <Card
      padding={space.m}
      onPress={() => setExpanded(!expanded)}
      accessibilityLabel={label}
      accessibilityState={{expanded}}
      style={[styles.card, !scrollsAway && {maxHeight: MAX_SHARE * height}]}
    >
      {(expanded ? pinned : [first]).map(({id, body, attachments}) => (
        <View key={id} style={styles.line}>
          <Icon name="pin" size={18} color={color.slate} />
          <Txt variant="bodyS" numberOfLines={expanded ? 6 : 2} style={styles.text}>
            {previewOf(body, attachments)}
          </Txt>
        </View>
      ))}
      {moreCount > 0 && !expanded && (
        <Txt variant="small" color={color.slate}>
          {t('chat.morePinned', {count: moreCount})}
        </Txt>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: {
    marginHorizontal: space.gutter,
    marginBottom: space.m,
    gap: space.xs,
    overflowY: 'auto',
  } as unknown as ViewStyle,
  line: {flexDirection: 'row', gap: space.s},
  text: {flex: 1, minWidth: 0},
});

import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {Card, color, Icon, space, Txt} from '../../ui';
import {previewOf} from '../messageRules';
import type {ChatMessage} from '../records';
import '../texts/conversation';

export function PinnedCard({pinned}: {pinned: ChatMessage[]}) {
  const {t} = useT();
  const [expanded, setExpanded] = useState(false);
  const [first] = pinned;
  if (!first) return null;
  const more = pinned.length - 1;
  const text = previewOf(first.body, first.attachments);
  const label = t('chat.pinnedA11y', {text}) + (more ? t('chat.pinnedMoreA11y', {count: more}) : '');
  return (
    <Card
      padding={space.m}
      onPress={() => setExpanded(!expanded)}
      accessibilityLabel={label}
      accessibilityState={{expanded}}
      style={styles.card}
    >
      {(expanded ? pinned : [first]).map(({id, body, attachments}) => (
        <View key={id} style={styles.line}>
          <Icon name="pin" size={18} color={color.slate} />
          <Txt variant="bodyS" numberOfLines={expanded ? 6 : 2} style={styles.text}>
            {previewOf(body, attachments)}
          </Txt>
        </View>
      ))}
      {more > 0 && !expanded && (
        <Txt variant="small" color={color.slate}>
          {t('chat.morePinned', {count: more})}
        </Txt>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: {marginHorizontal: space.gutter, marginBottom: space.m, gap: space.xs},
  line: {flexDirection: 'row', gap: space.s},
  text: {flex: 1, minWidth: 0},
});

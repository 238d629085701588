import {StyleSheet, View} from 'react-native';
import {orgNameOf} from '../../core/session/organisationName';
import type {UserProfile} from '../../core/session/UserProfile';
import {useT} from '../../i18n';
import type {SupportConversation} from '../../messaging';
import {color, ListRow, Monogram, SectionHeader, size} from '../../ui';
import type {HomeLinks} from './useHomeLinks';
import '../texts/home';

interface DeskMessagesProps {
  conversations: readonly SupportConversation[];
  user: UserProfile | null;
  links: HomeLinks;
}

/** The latest conversations with the organisation's desk. */
export function DeskMessages({conversations, user, links}: DeskMessagesProps) {
  const {t} = useT();
  const isParty = user?.organization?.type === 'POLITICAL_PARTY';
  return (
    <>
      <SectionHeader
        variant="title"
        title={t(isParty ? 'home.party.title' : 'home.tile.messages')}
        link={{label: t('home.party.inbox'), onPress: links.messages}}
      />
      {conversations.map(({id, subject, unread, organizationName, lastMessage}) => {
        const isNew = unread > 0;
        const body = lastMessage?.body.replace(/\s+/g, ' ').trim();
        const said = body && lastMessage?.mine ? t('home.party.you', {body}) : body;
        return (
          <ListRow
            key={id}
            size="large"
            chevron={false}
            leading={
              <Monogram
                shape="round"
                size={size.tileIcon}
                background={color.ink}
                name={organizationName || orgNameOf(user) || 'Quillmere'}
              />
            }
            title={subject || t('home.party.message')}
            subtitle={said || undefined}
            trailing={isNew && <View style={styles.dot} />}
            accessibilityLabel={[subject, isNew && t('home.party.unread'), said].filter(Boolean).join(', ')}
            onPress={() => links.conversation(id)}
          />
        );
      })}
    </>
  );
}

const styles = StyleSheet.create({
  dot: {width: 12, height: 12, borderRadius: 6, backgroundColor: color.signal},
});

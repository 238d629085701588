import {html} from 'hono/html';
import type {EndpointFamily} from '../core/server';
import {memberById} from '../members';
import {
  addMessage,
  markReadUpTo,
  messagesIn,
  peopleIn,
  rightsIn,
  type StoredConversation,
} from './conversations';
import {publishNewMessage, publishReadMark} from './publish';

const SHOWN = 12;

/** Lets a person on the practice page write in any conversation, as anybody in it. */
export const otherPeople: EndpointFamily = ({page}, world) => {
  const writersIn = (conversation: StoredConversation) =>
    peopleIn(world, conversation).filter(person => rightsIn(conversation, person).canSend);

  page.action('write-message', ({id, writerId, text = ''}) => {
    const conversation = world.conversations.find(known => known.id === id);
    const writer = memberById(world, writerId);
    if (!conversation || !writer || !text.trim()) return;
    const last = messagesIn(world, conversation).at(-1);
    if (last && markReadUpTo(conversation, writer, last.number)) publishReadMark(world, conversation);
    publishNewMessage(
      world,
      conversation,
      addMessage(world, conversation, writer, {body: text.trim()}),
      writer,
    );
  });

  page.section('Conversations', () => {
    const newest = (conversation: StoredConversation) => messagesIn(world, conversation).at(-1);
    const listItem = (conversation: StoredConversation) => {
      const last = newest(conversation);
      const writers = writersIn(conversation);
      const title = conversation.title || writers.map(({profile}) => profile.fullName).join(' and ');
      return html`<li>
        <strong>${title}</strong> <code>${conversation.kind}</code><br>
        <small>${memberById(world, last?.senderId)?.profile.fullName}:</small> ${last?.body.slice(0, 120)}
        <form method="post" action="/practice/do/write-message">
          <input type="hidden" name="id" value="${conversation.id}">
          <label>As
            <select name="writerId">
              ${writers.toReversed().map(({profile}) => html`<option value="${profile.id}">${profile.fullName}</option>`)}
            </select>
          </label>
          <label>Message <input name="text" required></label>
          <button>Send</button>
        </form>
      </li>`;
    };
    const sorted = world.conversations.toSorted(
      (one, other) => (newest(other)?.number ?? 0) - (newest(one)?.number ?? 0),
    );
    return html`<ul>${sorted.slice(0, SHOWN).map(listItem)}</ul>`;
  });
};

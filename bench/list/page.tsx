/** Long pages, drawn whole or with only the rows near the screen; `list.mjs` opens and scrolls them. */
import {useState} from 'react';
import {flushSync} from 'react-dom';
import {AppRegistry} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {ChatBubble} from '../../src/messaging/conversation/ChatBubble';
import {type ChatMessage, readMessage} from '../../src/messaging/records';
import {ListRow, LongList, Screen, TopBar} from '../../src/ui';
import '../../src/ui/kit.css';

const MEMBERS = Array.from({length: 3000}, (_, index) => ({
  id: `${index}`,
  name: `Amina Wekesa ${index + 1}`,
  ward: `Kongowea, ${index % 40} km`,
}));
type Member = (typeof MEMBERS)[number];

const renderMember = ({id, name, ward}: Member) => (
  <ListRow key={id} size="large" icon="user" tone="green" title={name} subtitle={ward} onPress={() => {}} />
);
const WORDS = 'The banner is at the printer’s, and two more people from Kondele want to help at the door.';
const messagesOf = (count: number) =>
  Array.from(
    {length: count},
    (_, index) =>
      readMessage({
        id: `${index}`,
        conversationId: 'talk',
        sender: {name: 'Amina Wekesa 1'},
        mine: index % 5 === 0,
        body: WORDS.slice(0, 12 + ((index * 17) % 80)),
        createdAt: new Date(1_800_000_000_000 + index * 60_000).toISOString(),
      })!,
  );
const renderMessage = (message: ChatMessage) => (
  <ChatBubble
    message={message}
    showSender
    hasOneReader={false}
    onLongPress={() => {}}
    onOpenPhoto={() => {}}
  />
);
const conversation = (count: number) => {
  const messages = messagesOf(count);
  return () => <LongList fromEnd rows={messages} keyOf={({id}) => id} draw={renderMessage} />;
};

const pages = {
  allRows: () => MEMBERS.map(renderMember),
  longList: () => <LongList rows={MEMBERS} keyOf={({id}) => id} draw={renderMember} />,
  fewMessages: conversation(50),
  manyMessages: conversation(5000),
};

let show = (_: keyof typeof pages) => {};

function Page() {
  const [shown, setShown] = useState<keyof typeof pages | null>(null);
  show = setShown;
  return (
    <SafeAreaProvider style={{flex: 1}}>
      <Screen header={<TopBar title="Members" />}>{shown && pages[shown]()}</Screen>
    </SafeAreaProvider>
  );
}

const nextFrame = () => new Promise(requestAnimationFrame);

/** Returns the milliseconds until the rows can be seen. */
async function open(variant: keyof typeof pages) {
  const begun = performance.now();
  flushSync(() => show(variant));
  while (!document.body.textContent?.includes('Amina Wekesa 1')) await nextFrame();
  await nextFrame();
  await nextFrame();
  return performance.now() - begun;
}

/** Returns the frames per second while the list is scrolled without a pause, up and down. */
async function scroll(ms: number) {
  const list = [...document.querySelectorAll('*')].find(
    ({scrollHeight, clientHeight}) => clientHeight > 100 && scrollHeight > 3 * clientHeight,
  )!;
  let step = list.scrollTop > 0 ? -40 : 40;
  const begun = performance.now();
  let frames = 0;
  for (; performance.now() - begun < ms; frames += 1) {
    const before = list.scrollTop;
    list.scrollTop += step;
    if (list.scrollTop === before) step = -step;
    await nextFrame();
  }
  return (frames * 1000) / (performance.now() - begun);
}

Object.assign(globalThis, {bench: {open, scroll}});
AppRegistry.registerComponent('Page', () => Page);
AppRegistry.runApplication('Page', {rootTag: document.getElementById('root')});

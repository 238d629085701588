/** A page of members, drawn whole or with only the rows near the screen; `bench.mjs` opens and scrolls it. */
import {useState} from 'react';
import {flushSync} from 'react-dom';
import {AppRegistry} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {ListRow, LongList, Screen, TopBar} from '../../src/ui';
import '../../src/ui/kit.css';

const MEMBERS = Array.from({length: 3000}, (_, index) => ({
  id: `${index}`,
  name: `Amina Wekesa ${index + 1}`,
  ward: `Kongowea, ${index % 40} km`,
}));
type Member = (typeof MEMBERS)[number];

const draw = ({id, name, ward}: Member) => (
  <ListRow key={id} size="large" icon="user" tone="green" title={name} subtitle={ward} onPress={() => {}} />
);
const pages = {
  whole: () => MEMBERS.map(draw),
  near: () => <LongList rows={MEMBERS} keyOf={({id}) => id} draw={draw} />,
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

/** Until the rows can be seen. */
async function open(how: keyof typeof pages) {
  const begun = performance.now();
  flushSync(() => show(how));
  while (!document.body.textContent?.includes('Amina Wekesa 1')) await nextFrame();
  await nextFrame();
  await nextFrame();
  return performance.now() - begun;
}

/** Frames a second while a finger draws the list upwards without a rest. */
async function scroll(ms: number) {
  const list = [...document.querySelectorAll('*')].find(
    ({scrollHeight, clientHeight}) => clientHeight > 100 && scrollHeight > 10 * clientHeight,
  )!;
  const begun = performance.now();
  let frames = 0;
  for (; performance.now() - begun < ms; frames += 1) {
    list.scrollTop += 40;
    await nextFrame();
  }
  return (frames * 1000) / (performance.now() - begun);
}

Object.assign(globalThis, {bench: {open, scroll}});
AppRegistry.registerComponent('Page', () => Page);
AppRegistry.runApplication('Page', {rootTag: document.getElementById('root')});

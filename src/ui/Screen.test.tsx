import {cleanup, render, screen} from '@testing-library/react';
import {type ReactNode, useEffect, useState} from 'react';
import {AccessibilityInfo, Alert, Modal, Text, TextInput, View} from 'react-native';
import {SafeAreaInsetsContext} from 'react-native-safe-area-context';
import {afterEach, expect, onTestFinished, test} from 'vitest';
import {page, userEvent} from 'vitest/browser';
import {watchFocus} from '../platform/focus/pageFocus';
import {BottomSheet} from './BottomSheet';
import {Button} from './Button';
import {useOnInk} from './OnInkContext';
import {Screen} from './Screen';
import {TabBarHiddenContext} from './TabBarHiddenContext';

afterEach(cleanup);

const insets = {top: 24, bottom: 30, left: 0, right: 0};
const onPhone = (tabBarHidden: boolean, content: ReactNode) =>
  render(
    <SafeAreaInsetsContext value={insets}>
      <TabBarHiddenContext value={tabBarHidden}>
        <View style={{height: 640}}>{content}</View>
      </TabBarHiddenContext>
    </SafeAreaInsetsContext>,
  );

test.each([
  ['above the tab bar, the footer reaches the lower end of the screen', false, undefined, 0],
  ['on a full-screen route, the footer stays above the safe area', true, undefined, 30],
  ['on a screen with `tabBar` set to false, the footer stays above the safe area', false, false, 30],
])('%s', (_, tabBarHidden, tabBar, clearance) => {
  onPhone(tabBarHidden, <Screen testID="screen" tabBar={tabBar} footer={<Text>Foot</Text>} />);
  const frame = screen.getByTestId('screen').getBoundingClientRect();
  const footer = screen.getByText('Foot').parentElement?.getBoundingClientRect();
  expect(frame.bottom - (footer?.bottom ?? 0)).toBe(clearance);
});

test('on a screen with a sheet, the header is on a dark surface and the content on a light one', () => {
  const Ground = ({of}: {of: string}) => <Text>{`${of}: ${useOnInk() ? 'ink' : 'light'}`}</Text>;
  onPhone(
    false,
    <Screen header={<Ground of="header" />}>
      <Ground of="content" />
    </Screen>,
  );
  expect(screen.getByText('header: ink')).toBeTruthy();
  expect(screen.getByText('content: light')).toBeTruthy();
});

test('the focus stays in a field after Enter, and moves to the heading above when the pressed button disappears', async () => {
  onTestFinished(watchFocus());
  function Codes() {
    const [isDone, setIsDone] = useState(false);
    return (
      <Screen header={<Text accessibilityRole="header">Your account</Text>}>
        <Text accessibilityRole="header">Your phone number</Text>
        <TextInput accessibilityLabel="Code" />
        {!isDone && <Button title="Confirm" onPress={() => setIsDone(true)} />}
        <Text accessibilityRole="header">Your email</Text>
      </Screen>
    );
  }
  onPhone(false, <Codes />);
  const code = screen.getByLabelText('Code');
  code.focus();
  await userEvent.keyboard('{Enter}');
  await new Promise(resolve => setTimeout(resolve, 50));
  expect(document.activeElement).toBe(code);
  screen.getByRole('button').focus();
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => document.activeElement?.textContent).toBe('Your phone number');
});

test('closing a page that was opened from a sheet puts the focus back on the button that opened the sheet', async () => {
  onTestFinished(watchFocus());
  function Chat() {
    const [open, setOpen] = useState<'sheet' | 'camera' | null>(null);
    const close = () => setOpen(null);
    return (
      <Screen header={<Text accessibilityRole="header">Esther</Text>}>
        <Button title="Add a photo" onPress={() => setOpen('sheet')} />
        <BottomSheet visible={open === 'sheet'} title="Add" onClose={close}>
          <Button title="Take photo" onPress={() => setOpen('camera')} />
        </BottomSheet>
        <Modal visible={open === 'camera'} animationType="slide" onRequestClose={close}>
          <Screen header={<Text accessibilityRole="header">Photo</Text>} />
        </Modal>
      </Screen>
    );
  }
  onPhone(false, <Chat />);
  const opener = screen.getByRole('button');
  for (const name of ['Add a photo', 'Take photo']) {
    (await screen.findByRole('button', {name})).focus();
    await userEvent.keyboard('{Enter}');
  }
  await expect.poll(() => screen.queryByText('Take photo')).toBeNull();
  expect(document.activeElement?.textContent).toBe('Photo');
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => document.activeElement).toBe(opener);
});

test('when a press replaces a part of the page, the new part’s heading gets the focus', async () => {
  onTestFinished(watchFocus());
  function Application() {
    const [isSent, setIsSent] = useState(false);
    return (
      <Screen header={<Text accessibilityRole="header">Agent mode</Text>}>
        {isSent ? (
          <View key="sent">
            <Text accessibilityRole="header">Application sent</Text>
          </View>
        ) : (
          <View key="form">
            <Text accessibilityRole="header">Be an agent</Text>
            <Button title="Apply" onPress={() => setIsSent(true)} />
          </View>
        )}
        <Text accessibilityRole="header">Training</Text>
      </Screen>
    );
  }
  onPhone(false, <Application />);
  screen.getByRole('button').focus();
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => document.activeElement?.textContent).toBe('Application sent');
});

/** Returns the texts of all elements that get the focus from here on: a screen reader reads them. */
function readByFocus() {
  const read: (string | null)[] = [];
  const note = ({target}: FocusEvent) => read.push((target as Element).textContent);
  document.addEventListener('focusin', note);
  onTestFinished(() => document.removeEventListener('focusin', note));
  return read;
}

test('when the pressed button disappears, a screen reader reads the newly focused heading before the announcement', async () => {
  onTestFinished(watchFocus());
  function Gift() {
    const [isStopped, setIsStopped] = useState(false);
    const stop = () => {
      setIsStopped(true);
      AccessibilityInfo.announceForAccessibility('Monthly gift stopped');
    };
    return (
      <Screen header={<Text accessibilityRole="header">Your gifts</Text>}>
        {!isStopped && <Button title="Stop" onPress={stop} />}
      </Screen>
    );
  }
  onPhone(false, <Gift />);
  screen.getByRole('button').focus();
  const read = readByFocus();
  await userEvent.keyboard('{Enter}');
  await screen.findByText('Monthly gift stopped', {ignore: false});
  expect(read).toEqual(['Your gifts']);
});

test('a heading whose text changes when the page has loaded is read again', async () => {
  const read = readByFocus();
  function Chat() {
    const [name, setName] = useState('Messages');
    useEffect(() => void setTimeout(setName, 50, 'Esther'), []);
    return <Screen header={<Text accessibilityRole="header">{name}</Text>} />;
  }
  onPhone(false, <Chat />);
  await expect.poll(() => read).toEqual(['Messages', 'Esther']);
});

test('the next page of a screen is read even if its heading already has the focus', async () => {
  const read = readByFocus();
  function Questions() {
    const [number, setNumber] = useState(1);
    useEffect(() => void setTimeout(setNumber, 50, 2), []);
    return (
      <Screen page={`${number}`} header={<Text accessibilityRole="header">{`Question ${number}`}</Text>} />
    );
  }
  onPhone(false, <Questions />);
  await expect.poll(() => read).toEqual(['Question 1', 'Question 2']);
});

test('a question disappears with the page that asked it, and a tap meant for its answer presses nothing', async () => {
  function Ballot() {
    const [isRecorded, setIsRecorded] = useState(false);
    useEffect(() => {
      Alert.alert('Leave your ballot?', '', [{text: 'Stay'}, {text: 'Leave'}]);
      Alert.alert('No signal');
      Alert.alert('Allow alerts?', '', [{text: 'Not now'}, {text: 'Allow'}], {onDismiss: () => {}});
      setTimeout(setIsRecorded, 50, true);
    }, []);
    return isRecorded ? (
      <Screen key="receipt" header={<Text accessibilityRole="header">Recorded</Text>}>
        <Text>Done</Text>
      </Screen>
    ) : (
      <Screen key="ballot" header={<Text accessibilityRole="header">Ballot</Text>} />
    );
  }
  onPhone(false, <Ballot />);
  screen.getByRole('alertdialog', {name: 'Leave your ballot?'});
  const {left, top} = (await screen.findByText('Done')).getBoundingClientRect();
  expect(screen.queryByText('Leave your ballot?')).toBeNull();
  const next = await screen.findByRole('alertdialog', {name: 'No signal'});
  next.querySelector('button')!.click();
  const underFinger = () => document.elementFromPoint(left + 1, top + 1)!.textContent;
  expect(underFinger()).toBe('');
  const appsOwnQuestion = await screen.findByRole('alertdialog', {name: 'Allow alerts?'});
  appsOwnQuestion.querySelector('button')!.click();
  await expect.poll(underFinger).toBe('Done');
});

test('on an enlarged page the header scrolls with the content, and text that was typed stays', async () => {
  onTestFinished(() => page.viewport(360, 740));
  await page.viewport(360, 740);
  onPhone(
    false,
    <Screen header={<Text>Top</Text>}>
      <TextInput accessibilityLabel="Name" />
      <View style={{height: 2000}} />
    </Screen>,
  );
  const field = screen.getByLabelText('Name');
  const topOf = (element: Element) => element.getBoundingClientRect().top;
  /** How much less the header moves than the content when the page scrolls by 200. */
  const lag = () => {
    const distance = () => topOf(field) - topOf(screen.getByText('Top'));
    for (let around = field.parentElement; around; around = around.parentElement) around.scrollTop = 0;
    const before = distance();
    for (let around = field.parentElement; around; around = around.parentElement) around.scrollTop = 200;
    return before - distance();
  };
  expect(lag()).toBe(200);
  await userEvent.type(field, 'Amina');
  await page.viewport(180, 370);
  await expect.poll(lag).toBe(0);
  expect(screen.getByLabelText<HTMLInputElement>('Name').value).toBe('Amina');
});

test('on a phone in landscape, a field is visible above the open keyboard', async () => {
  onTestFinished(() => page.viewport(360, 740));
  await page.viewport(692, 110);
  render(
    <SafeAreaInsetsContext value={{...insets, top: 0}}>
      <View style={{height: 110}}>
        <Screen header={<View style={{height: 66}} />} footer={<Button title="Send numbers" />}>
          <View style={{height: 300}} />
          <TextInput accessibilityLabel="Rejected votes" style={{height: 64}} />
        </Screen>
      </View>
    </SafeAreaInsetsContext>,
  );
  const field = screen.getByLabelText('Rejected votes');
  field.scrollIntoView({block: 'center'});
  const {top, bottom} = field.getBoundingClientRect();
  expect(document.elementFromPoint(100, (top + bottom) / 2)).toBe(field);
});

test('when a page replaces its loading skeleton, the first new heading gets the focus', async () => {
  const Heading = ({name}: {name: string}) => <Text accessibilityRole="header">{name}</Text>;
  function Ballot() {
    const [isLoaded, setIsLoaded] = useState(false);
    useEffect(() => void setTimeout(setIsLoaded, 50, true), []);
    const header = <Heading name="Your ballot" />;
    return isLoaded ? (
      <Screen key="loaded" header={header}>
        <Heading name="Party leader" />
      </Screen>
    ) : (
      <Screen key="skeleton" header={header} />
    );
  }
  onPhone(false, <Ballot />);
  expect(document.activeElement?.textContent).toBe('Your ballot');
  await expect.poll(() => document.activeElement?.textContent).toBe('Party leader');
});

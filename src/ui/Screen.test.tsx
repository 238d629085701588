import {cleanup, render, screen} from '@testing-library/react';
import type {ReactNode} from 'react';
import {Text, View} from 'react-native';
import {SafeAreaInsetsContext} from 'react-native-safe-area-context';
import {afterEach, expect, test} from 'vitest';
import {useOnInk} from './OnInkContext';
import {Screen} from './Screen';
import {TabBarContext} from './TabBarContext';

afterEach(cleanup);

const insets = {top: 24, bottom: 30, left: 0, right: 0};
const onPhone = (tabBarHidden: boolean, content: ReactNode) =>
  render(
    <SafeAreaInsetsContext value={insets}>
      <TabBarContext value={tabBarHidden}>
        <View style={{height: 640}}>{content}</View>
      </TabBarContext>
    </SafeAreaInsetsContext>,
  );

test.each([
  ['a screen above the tab bar leaves the lower edge to it', false, undefined, 0],
  ['a full-screen route keeps clear of the lower edge', true, undefined, 30],
  ['a screen outside the tabs says so itself', false, false, 30],
])('%s', (_, tabBarHidden, tabBar, clearance) => {
  onPhone(tabBarHidden, <Screen testID="screen" tabBar={tabBar} footer={<Text>Foot</Text>} />);
  const frame = screen.getByTestId('screen').getBoundingClientRect();
  const footer = screen.getByText('Foot').parentElement?.getBoundingClientRect();
  expect(frame.bottom - (footer?.bottom ?? 0)).toBe(clearance);
});

test('only the header of a screen on a sheet stands on ink', () => {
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

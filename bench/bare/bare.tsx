/** A minimal app on the same libraries, with which `firstScreen.mjs` compares the real one. */
import {createBottomTabNavigator} from '@react-navigation/bottom-tabs';
import {NavigationContainer} from '@react-navigation/native';
import {createStackNavigator} from '@react-navigation/stack';
import {AppRegistry, Pressable, Text} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {Path, Svg} from 'react-native-svg';

const Stack = createStackNavigator();
const Tabs = createBottomTabNavigator();

const Ready = () => (
  <Pressable accessibilityRole="button">
    <Svg viewBox="0 0 1 1">
      <Path d="M0 0h1v1z" />
    </Svg>
    <Text>Ready</Text>
  </Pressable>
);

const InTabs = () => (
  <Tabs.Navigator>
    <Tabs.Screen name="Ready" component={Ready} />
  </Tabs.Navigator>
);

const Bare = () => (
  <SafeAreaProvider>
    <NavigationContainer>
      <Stack.Navigator>
        <Stack.Screen name="Tabs" component={InTabs} />
      </Stack.Navigator>
    </NavigationContainer>
  </SafeAreaProvider>
);

AppRegistry.registerComponent('Bare', () => Bare);
AppRegistry.runApplication('Bare', {rootTag: document.getElementById('root')});

import {AppRegistry} from 'react-native';
import {ReadingPage} from './ReadingPage';
import '../../src/ui/kit.css';

AppRegistry.registerComponent('Reading', () => ReadingPage);
AppRegistry.runApplication('Reading', {rootTag: document.getElementById('root')});

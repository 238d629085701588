import {AppRegistry} from 'react-native';
import {ReadingPage} from './ReadingPage';
import {readPhoto} from './readPhoto';
import '../../src/ui/kit.css';

AppRegistry.registerComponent('Reading', () => ReadingPage);
AppRegistry.runApplication('Reading', {rootTag: document.getElementById('root')});

Object.assign(window, {readPhoto});

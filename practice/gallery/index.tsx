import {AppRegistry} from 'react-native';
import {Gallery} from './Gallery';
import '../../src/ui/kit.css';

AppRegistry.registerComponent('KitGallery', () => Gallery);
AppRegistry.runApplication('KitGallery', {rootTag: document.getElementById('root')});

import {expect, test} from 'vitest';
import './fonts.css';
import {font} from './theme';

test.each(Object.values(font))('the font %s comes with the app', async family => {
  // The other face of this name is a font of the phone, shown until the app's own has loaded.
  const own = [...document.fonts].find(face => face.family === family && face.display === 'swap');
  await expect(own?.load()).resolves.toMatchObject({status: 'loaded'});
});

import {expect, test} from 'vitest';
import './fonts.css';
import {font} from './theme';

test.each(Object.values(font))('the app brings the letters of %s', async family => {
  // The other face of the same name is the phone's, shown until this one has come.
  const own = [...document.fonts].find(face => face.family === family && face.display === 'swap');
  await expect(own?.load()).resolves.toMatchObject({status: 'loaded'});
});

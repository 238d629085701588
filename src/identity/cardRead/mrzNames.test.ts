import {expect, test} from 'vitest';
import {mrzNameParts} from './mrzNames';

test.each([
  ['MWANGI<<JOHN<KAMAU<<<<<<<<<<<<', 'MWANGI', 'JOHN KAMAU'],
  ['NDUNGU<WA<THIONGO<<MARY<<<<<<<', 'NDUNGU WA THIONGO', 'MARY'],
  ['MWANGI', 'MWANGI', ''],
  ['', '', ''],
  // The "<<" between surname and given names was misread as "K<", "<K" or "<".
  ['MWANGIK<JOHN', 'MWANGI', 'JOHN'],
  ['MALIK<JOHN', 'MALI', 'JOHN'],
  ['MALIK<<JOHN', 'MALIK', 'JOHN'],
  ['OTIENO<KJOHN', 'OTIENO', 'JOHN'],
  ['OTIENO<KAMAU', 'OTIENO', 'KAMAU'],
  // A "<" beside the given names was misread as K.
  ['MWANGI<<JOHN<<KKK<K<<', 'MWANGI', 'JOHN'],
  ['MWANGI<<JOHNKKKK', 'MWANGI', 'JOHN'],
  ['MWANGI<<KJOHN', 'MWANGI', 'JOHN'],
  ['KIPRONO<<KELVIN', 'KIPRONO', 'KELVIN'],
  ['KNJOROGE<<KM', 'KNJOROGE', 'KM'],
  // Letters were misread as digits.
  ['M0RAA<<8EATR1CE', 'MORAA', 'BEATRICE'],
  ['MORAA93LUCY', 'MORAA', 'LUCY'],
])('the code line %s has the surname "%s" and the given names "%s"', (line, surname, givenNames) => {
  const names = mrzNameParts(line);
  expect([names.surname, names.givenNames.join(' ')]).toEqual([surname, givenNames]);
});

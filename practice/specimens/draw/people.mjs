import {digits, happens, pick, wholeNumber} from './random.mjs';

export const women =
  'GRACE MERCY FAITH JOYCE ESTHER LUCY PURITY CAROLINE BEATRICE ZAINAB HALIMA AMINA FATUMA NJERI WAMBUI CHEBET JEPKOSGEI ADHIAMBO AKINYI MORAA KEMUNTO MWENDE NDUKU WANZA NEKESA NALIAKA LILIAN QUEENTER EVERLYNE'.split(
    ' ',
  );
const men =
  'PETER JOHN JAMES BRIAN KEVIN DENNIS SAMUEL VICTOR COLLINS FELIX YUSUF HASSAN ABDI IBRAHIM KIPROTICH KIBET KIPKEMBOI OTIENO OCHIENG ODHIAMBO MUTUA MUSYOKA KYALO MWANGI KAMAU GITONGA WAFULA BARASA NYONGESA ZACHARY'.split(
    ' ',
  );
const families =
  'WANJIRU KARIUKI NJOROGE KINYANJUI GATHONI OMONDI OWINO OKOTH ACHIENG ONYANGO CHEPKOECH ROTICH KIPLAGAT LANGAT KOSKEI MUTISO KILONZO NDAMBUKI MUTHONI MURIITHI KIRIMI WEKESA SIMIYU KHAEMBA MAKOKHA NYABOKE ONDIEKI OMBATI MOHAMED HUSSEIN ADAN FARAH MWAKIO MZUNGU KAZUNGU LEKISHON SAITOTI EKIRU KWAMBOKA QASSIM XABISO'
    .split(' ')
    .concat('OTIENO OWUOR');
export const places = 'NAKURU KISUMU MACHAKOS ELDORET GARISSA KILIFI EMBU KITALE NYERI LODWAR'.split(' ');

export function inventPerson() {
  const sex = pick(['F', 'M']);
  const given = Array.from({length: wholeNumber(1, 2)}, () => pick(sex === 'F' ? women : men));
  const date = (from, to) =>
    `${wholeNumber(from, to)}-${String(wholeNumber(1, 12)).padStart(2, '0')}-${String(wholeNumber(1, 28)).padStart(2, '0')}`;
  return {
    surname: pick(families),
    givenNames: [...new Set(given)].join(' '),
    sex,
    birth: date(1941, 2007),
    expiry: date(2027, 2036),
    documentNumber: happens(0.5) ? digits(9) : pick(['AB', 'KA', 'SQ', 'ZO']) + digits(7),
    idNumber: digits(8),
    place: pick(places),
  };
}

function checkDigit(text) {
  const value = c => (c === '<' ? 0 : parseInt(c, 36));
  return String([...text].reduce((sum, c, i) => sum + value(c) * [7, 3, 1][i % 3], 0) % 10);
}

/** The three lines on the card's back, of 30 characters with their check digits. */
export function codeLines(p) {
  const short = date => date.slice(2).replaceAll('-', '');
  const withCheck = text => text + checkDigit(text);
  const one = `IDKEN${withCheck(p.documentNumber)}${happens(0.6) ? p.idNumber : ''}`.padEnd(30, '<');
  const two =
    withCheck(short(p.birth)) +
    p.sex +
    withCheck(short(p.expiry)) +
    'KEN' +
    (happens(0.3) ? p.idNumber : '').padEnd(11, '<');
  const three = `${p.surname}<<${p.givenNames}`.replace(/[ -]/g, '<').padEnd(30, '<').slice(0, 30);
  return [one, two + checkDigit(one.slice(5) + two.slice(0, 7) + two.slice(8, 15) + two.slice(18)), three];
}

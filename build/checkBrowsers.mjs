/**
 * Fails if `src` uses functions or styles that the oldest browsers of the README don't have. Syntax isn't checked,
 * since the build converts it. Use features that some browsers lack altogether only in `src/platform`.
 */
import {readdirSync, readFileSync} from 'node:fs';
import {join} from 'node:path';

const NEWER = [
  // Lists, promises and objects
  /\.(toReversed|toSorted|toSpliced|with|groupBy|fromAsync|withResolvers|getOrInsert(Computed)?)[<(]/,
  /\bPromise\.try\b/,
  /\.(union|intersection|difference|symmetricDifference|isSubsetOf|isSupersetOf|isDisjointFrom)\(/,
  // List methods that iterators have only in newer browsers
  /(?<!\bObject)\.(keys|values|entries|matchAll)\([^()]*\)\s*\.(map|filter|flatMap|forEach|reduce|some|every|find|take|drop|toArray)\(/,
  /\bIterator\./,
  // Texts, numbers and bytes
  /\.(isWellFormed|toWellFormed|toBase64|fromBase64|setFromBase64|toHex|fromHex|setFromHex|f16round|sumPrecise)\(/,
  /\bRegExp\.escape\(/,
  /\/[dgimsuy]*v[dgimsuy]*\.(test|exec)\(/,
  /\bnew Intl\.(Segmenter|DurationFormat)\b/,
  /\b(Temporal|Float16Array)\b/,
  // The page
  /\bAbortSignal\.any\(/,
  /\bURL\.(canParse|parse)\(/,
  /\.(bytes|checkVisibility|startViewTransition|showPopover|hidePopover|togglePopover|requestClose|moveBefore)\(/,
  /\b(scrollend|onscrollend|requestIdleCallback)\b/,
  /\bfor await \([^)]*\b(body|stream)\b/,
  // ARIA properties, such as `element.ariaLabel`. The attributes, such as `aria-label`, work everywhere.
  /\.aria[A-Z]\w+/,
  // Styles
  /\b(color-mix|light-dark)\(/,
  /@(starting-style|scope|property)\b/,
];

const sources = readdirSync('src', {recursive: true})
  .map(file => join('src', file))
  .filter(file => /\.(tsx?|css)$/.test(file) && !/(\.test|[\\/.]testing)\./.test(file));

function refuse(file, patterns, lackedBy) {
  const source = readFileSync(file, 'utf8');
  for (const newer of patterns) {
    const found = newer.exec(source);
    if (!found) continue;
    const line = source.slice(0, found.index).split('\n').length;
    console.error(`${file}:${line}: ${lackedBy} don't have ${found[0]}`);
    process.exitCode = 1;
  }
}

for (const file of sources) refuse(file, NEWER, 'the oldest browsers (see the README)');
// The script in index.html tells old browsers that they need an update. The build doesn't convert its syntax.
refuse(
  'index.html',
  [/=>/, /\b(const|let|class) \w+ [={]/, /`/],
  'browsers that must say they need an update',
);

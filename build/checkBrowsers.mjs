/**
 * Refuses what the oldest browsers of the README don't have yet. Syntax needs no look: the build writes it in the way
 * that they know. What only some browsers have at all is the business of `src/platform`.
 */
import {readdirSync, readFileSync} from 'node:fs';
import {join} from 'node:path';

const NEWER = [
  // Lists, promises and objects
  /\.(toReversed|toSorted|toSpliced|with|groupBy|fromAsync|withResolvers|getOrInsert(Computed)?)[<(]/,
  /\bPromise\.try\b/,
  /\.(union|intersection|difference|symmetricDifference|isSubsetOf|isSupersetOf|isDisjointFrom)\(/,
  // What lists can do and iterators have learnt since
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
  // As properties; the attributes are old.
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
// Its own script says in browsers of any age that they need an update, and the build leaves it as it is.
refuse(
  'index.html',
  [/=>/, /\b(const|let|class) \w+ [={]/, /`/],
  'browsers that must say they need an update',
);

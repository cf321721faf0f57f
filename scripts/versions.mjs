// npm run versions NAME: where an operation is defined, and what replaces it, in the order in which the program loads these.
// The last one that applies is called first, and calls the ones before it as `previous` or `super`.
import fs from 'node:fs';
import path from 'node:path';
import { root } from './setup.mjs';

/** What the editor's window loads, then the scripts that follow when they are needed. */
const starts = ['src/pages/editor/inBrowser.ts', 'src/pages/editor/onDesktop.ts', 'src'];

const loaded = new Set();

/** Goes through a module as browsers do: first through all that it imports. */
function load(file) {
  if (loaded.has(file)) return;
  loaded.add(file);
  const text = fs.readFileSync(file, 'utf8');
  for (const [, wanted] of text.matchAll(/^(?:import|export)\s(?!type\s)[^'"]*?['"](\.[^'"]*)['"]/gm)) {
    const target = path.resolve(path.dirname(file), wanted);
    const module = [`${target}.ts`, path.join(target, 'index.ts')].find(name => fs.existsSync(name));
    if (module) load(module);
  }
  listVersions(file, text);
}

const name = process.argv[2];
if (!/^[\w$]+$/.test(name ?? '')) {
  console.error('Say the name of an operation, such as: npm run versions getLabel');
  process.exit(1);
}

/** An operation of a class or a feature, a replacement by `wrap`, or a function that is set in place of one. */
const version = new RegExp(
  [
    String.raw`^  (?:async )?\*?${name}(?:<.*>)?\([^;]*?(?:\{|=>)$`,
    String.raw`\bwrap(?:InGraph)?\(\s*[^,]+,\s*'${name}'`,
    String.raw`^.*\.${name} = .*(?:=>|function)`,
  ].join('|'),
  'gm',
);

/** What it belongs to: the target of the replacement, or the class or the feature around it. */
function findOwner(text, match) {
  const [, target] = /wrap(?:InGraph)?\(\s*([^,]+),/.exec(match[0]) ?? /([\w.]+)\.\w+ = /.exec(match[0]) ?? [];
  const owners = /^(?:export )?(?:abstract )?class (\w+)|\bfeature<(\w+)>/gm;
  return target ?? [...text.slice(0, match.index).matchAll(owners)].at(-1)?.slice(1).find(Boolean) ?? '';
}

let count = 0;

function listVersions(file, text) {
  for (const match of text.matchAll(version)) {
    count++;
    const line = text.slice(0, match.index).split('\n').length;
    console.log(`${path.relative(root, file)}:${line}  ${findOwner(text, match)}`);
  }
}

for (const start of starts) {
  const place = path.join(root, start);
  const files = fs.statSync(place).isFile() ? [''] : fs.readdirSync(place, { recursive: true });
  for (const file of files) if (!file || /(?<!\.(?:test|testing|d))\.ts$/.test(file)) load(path.join(place, file));
}
if (count === 0) console.error(`No operation is called ${name}.`);

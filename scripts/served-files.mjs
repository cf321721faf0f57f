// What the web edition needs beside the files that Vite makes.
import fs from 'node:fs';
import path from 'node:path';
import { gzipSync } from 'node:zlib';

/** Files whose name holds the hash of their content never change: the build writes it as "name.a1b2c3d4.js". */
export const hashedName = /\.[\w-]{8}\.(js|css)$/;

/** The date of scripts that belong to the former build. */
const formerly = new Date(0);

/**
 * Windows that are open load further scripts of the build that they came from. So these outlast one build, and people can go
 * on for as long with what they have open.
 */
function keepFormerScripts(folder, formerFolder) {
  const scripts = path.join(formerFolder, 'js');
  if (!fs.existsSync(scripts)) return;
  for (const name of fs.readdirSync(scripts)) {
    const former = path.join(scripts, name);
    const copy = path.join(folder, 'js', name);
    if (!hashedName.test(name) || fs.existsSync(copy) || fs.statSync(former).mtimeMs === formerly.getTime()) continue;
    fs.copyFileSync(former, copy);
    fs.utimesSync(copy, formerly, formerly);
  }
}

/** Smaller files travel in one piece anyway. */
const minCompressed = 1400;

/** Puts a compressed copy beside each text that is worth it. */
function compressTexts(folder) {
  for (const name of fs.readdirSync(folder, { recursive: true })) {
    const file = path.join(folder, name);
    if (!/\.(css|html|js|json|svg|txt|wasm|xml)$/.test(name) || fs.statSync(file).size < minCompressed) continue;
    fs.writeFileSync(`${file}.gz`, gzipSync(fs.readFileSync(file)));
  }
}

export function finishServedFiles(folder, formerFolder) {
  keepFormerScripts(folder, formerFolder);
  compressTexts(folder);
}

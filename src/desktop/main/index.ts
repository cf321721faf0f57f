import fs from 'node:fs';
import path from 'node:path';
import { findBrowser } from '../../../scripts/find-browser.mjs';
import { Obstacle, tellAndExit } from '../../../scripts/obstacles.mjs';
import { getAppDataFolder } from '../platform/folders';
import { becomeSingleInstance, type StartRequest } from '../platform/singleInstance';
import { Application, pages } from './Application';
import { parseCommandLine } from './commandLine';
import { finishWriting } from './requests';

process.on('uncaughtException', tellAndExit);
const args = process.argv.slice(2);
const folder = process.env.INIT_CWD ?? process.cwd();

const program = findBrowser();
if (!program) {
  throw new Obstacle('Kestle needs an installed Chromium, Chrome or Edge. Install one, or name it in KESTLE_BROWSER.');
}

if (args.some(arg => /^--(export|help)(=|$)/.test(arg))) {
  const { exportFiles } = await import('./exportingFiles');
  process.exit(await exportFiles(program, pages, args, folder));
}

const dataFolder = getAppDataFolder();
try {
  fs.accessSync(dataFolder, fs.constants.W_OK);
} catch {
  // Without its profile there, the browser ends at once.
  const way = 'Allow that, or name another folder in KESTLE_DATA.';
  throw new Obstacle(`Kestle can't write to ${path.resolve(dataFolder)}, where it keeps its settings. ${way}`);
}

let application: Application | null = null;
/** Several files that are opened at once start the program as many times, faster than it can come up. */
const earlyStarts: StartRequest[] = [];
const instance = await becomeSingleInstance(dataFolder, { args, folder }, start => {
  if (application) application.secondStart(start.args, start.folder);
  else earlyStarts.push(start);
});
if (!instance) process.exit(0);

application = await Application.create(program);
for (const start of earlyStarts) application.secondStart(start.args, start.folder);
application.ended.then(finishWriting).then(() => process.exit(0));
// The last one comes when the terminal closes from which the program was started.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => application?.shutDown());
await application.start(parseCommandLine(args, folder));
// From here on, windows hold the user's work: what goes wrong with one of them must not end the others.
process.off('uncaughtException', tellAndExit);
process.on('uncaughtException', console.error);

import { findBrowser } from '../../../scripts/find-browser.mjs';
import { getAppDataFolder } from '../platform/folders';
import { becomeSingleInstance } from '../platform/singleInstance';
import { Application } from './Application';
import { parseCommandLine } from './commandLine';
import { finishWriting } from './requests';

const args = process.argv.slice(2);
const folder = process.env.INIT_CWD ?? process.cwd();

const program = findBrowser();
if (!program) {
  console.error('Kestle needs an installed Chromium, Chrome or Edge. Install one, or name it in KESTLE_BROWSER.');
  process.exit(1);
}

let application: Application | null = null;
const instance = await becomeSingleInstance(getAppDataFolder(), { args, folder }, start =>
  application?.secondStart(start.args, start.folder),
);
if (!instance) process.exit(0);

application = await Application.create(program);
application.ended.then(finishWriting).then(() => process.exit(0));
// The last one comes when the terminal closes from which the program was started.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => application?.shutDown());
await application.start(parseCommandLine(args, folder));
// From here on, windows hold the user's work: what goes wrong with one of them must not end the others.
process.on('uncaughtException', console.error);

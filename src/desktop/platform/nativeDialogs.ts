import os from 'node:os';
import type { AppWindow } from './AppWindow';
import { isInstalled, type ProgramResult } from './runProgram';
import { runDialog } from './SystemDialog';
import { findTextLocale } from './textLocale';

/** The system's own dialogs, shown by the tools that every desktop brings. */

interface FileFilter {
  name: string;
  extensions: string[];
}

export interface FileDialogOptions {
  title: string;
  defaultPath?: string;
  /** Save dialogs list the types to choose from. */
  filters?: FileFilter[];
  /** Says in one line that the ending of the name decides: for tools that don't tell which type was chosen. */
  allTypes?: string;
  /** Several files can be chosen; only on Linux. */
  isMultiple?: boolean;
}

export interface Question {
  title: string;
  text: string;
  /** The labels of the one or two ways on and of the way back. */
  yes: string;
  no?: string;
  cancel: string;
  /** Enter cancels: what "yes" does can't be undone. */
  isRisky?: boolean;
}

/** Runs a tool that shows one dialog, in front of the window whose user is asked. */
type Run = (program: string, args: string[], env?: Record<string, string>) => Promise<ProgramResult>;

export type Answer = 'yes' | 'no' | 'cancel';

interface DialogTool {
  open(run: Run, options: FileDialogOptions): Promise<string[]>;
  save(run: Run, options: FileDialogOptions): Promise<string | null>;
  ask(run: Run, question: Question): Promise<Answer>;
}

const patterns = ({ extensions }: FileFilter): string[] =>
  extensions.map(extension => (extension === '*' ? '*' : `*.${extension}`));

/** The answer of a dialog tool: its output, nothing when the user cancelled. */
async function ask(run: Run, program: string, args: string[], env?: Record<string, string>): Promise<string> {
  const { code, output, errors } = await run(program, args, env);
  if (code > 1) throw new Error(`${program}: ${errors.trim() || code}`);
  return code === 0 ? output : '';
}

const paths = (output: string): string[] => output.split(/\r?\n/).filter(Boolean);

/** A choice of types would mean nothing where the answer is a path only. */
const withoutChoice = ({ allTypes, filters = [], ...options }: FileDialogOptions): FileDialogOptions => ({
  ...options,
  filters: allTypes ? [{ name: allTypes, extensions: filters.flatMap(({ extensions }) => extensions) }] : filters,
});

/** Other programs write endings in capitals too. */
const inBothCases = (patterns: string[]): string[] =>
  patterns.flatMap(pattern => [...new Set([pattern, pattern.toUpperCase()])]);

function zenityArguments({ title, defaultPath, filters = [] }: FileDialogOptions): string[] {
  return [
    '--file-selection',
    '--modal',
    `--title=${title}`,
    ...(defaultPath ? [`--filename=${defaultPath}`] : []),
    ...filters.map(filter => `--file-filter=${filter.name} | ${inBothCases(patterns(filter)).join(' ')}`),
  ];
}

const zenity: DialogTool = {
  async open(run, options) {
    const several = options.isMultiple ? ['--multiple', '--separator=\n'] : [];
    return paths(await ask(run, 'zenity', [...zenityArguments(options), ...several]));
  },
  save: async (run, options) =>
    (await ask(run, 'zenity', [...zenityArguments(withoutChoice(options)), '--save', '--confirm-overwrite'])) || null,
  async ask(run, { title, text, yes, no, cancel, isRisky }) {
    const labels = [`--ok-label=${yes}`, `--cancel-label=${cancel}`, ...(no ? [`--extra-button=${no}`] : [])];
    if (isRisky) labels.push('--default-cancel');
    const texts = [`--title=${title}`, '--no-markup', `--text=${text}`, ...labels];
    const { code, output } = await run('zenity', ['--question', '--modal', ...texts]);
    if (no && output === no) return 'no';
    return code === 0 ? 'yes' : 'cancel';
  },
};

function kdialogArguments(kind: string, { title, defaultPath, filters = [] }: FileDialogOptions): string[] {
  const lines = filters.map(filter => `${filter.name} (${patterns(filter).join(' ')})`);
  return [kind, defaultPath ?? os.homedir(), lines.join('\n'), '--title', title];
}

const kdialog: DialogTool = {
  async open(run, options) {
    const several = options.isMultiple ? ['--multiple', '--separate-output'] : [];
    return paths(await ask(run, 'kdialog', [...kdialogArguments('--getopenfilename', options), ...several]));
  },
  save: async (run, options) =>
    (await ask(run, 'kdialog', kdialogArguments('--getsavefilename', withoutChoice(options)))) || null,
  async ask(run, { title, text, yes, no, cancel }) {
    const labels = no ? ['--no-label', no, '--cancel-label', cancel] : ['--no-label', cancel];
    const kind = no ? '--yesnocancel' : '--yesno';
    const { code } = await run('kdialog', [kind, text, '--title', title, '--yes-label', yes, ...labels]);
    return code === 0 ? 'yes' : code === 1 && no ? 'no' : 'cancel';
  },
};

/** Texts reach the scripts as arguments, never as part of the script. */
const appleScript = (run: Run, lines: string[], args: string[]): Promise<string> =>
  ask(run, 'osascript', [...lines.flatMap(line => ['-e', line]), ...args]);

function splitPath(file: string | undefined): [folder: string, name: string] {
  const at = (file ?? '').lastIndexOf('/');
  return at < 0 ? [os.homedir(), file ?? ''] : [file!.slice(0, at) || '/', file!.slice(at + 1)];
}

const macOS: DialogTool = {
  async open(run, { title, defaultPath }) {
    const script = [
      'on run argv',
      'POSIX path of (choose file with prompt (item 1 of argv) default location (POSIX file (item 2 of argv)))',
      'end run',
    ];
    return paths(await appleScript(run, script, [title, splitPath(defaultPath)[0]]));
  },
  async save(run, { title, defaultPath }) {
    const place = 'default location (POSIX file (item 2 of argv)) default name (item 3 of argv)';
    const script = ['on run argv', `POSIX path of (choose file name with prompt (item 1 of argv) ${place})`, 'end run'];
    return (await appleScript(run, script, [title, ...splitPath(defaultPath)])) || null;
  },
  async ask(run, { title, text, yes, no, cancel, isRisky }) {
    const buttons = no
      ? 'buttons {item 5 of argv, item 4 of argv, item 3 of argv}'
      : 'buttons {item 4 of argv, item 3 of argv}';
    const main = isRisky ? 1 : no ? 3 : 2;
    const script = [
      'on run argv',
      `display dialog (item 2 of argv) with title (item 1 of argv) ${buttons} default button ${main}`,
      'button returned of result',
      'end run',
    ];
    const answer = await appleScript(run, script, [title, text, yes, ...(no ? [no] : []), cancel]);
    return answer === yes ? 'yes' : answer === no ? 'no' : 'cancel';
  },
};

/** Texts reach PowerShell through its environment, never as part of the script. */
function powershell(run: Run, script: string, env: Record<string, string>): Promise<string> {
  const load = 'Add-Type -AssemblyName System.Windows.Forms; [Console]::OutputEncoding=[Text.Encoding]::UTF8;';
  return ask(run, 'powershell', ['-NoProfile', '-STA', '-Command', load + script], env);
}

function windowsFileDialog(run: Run, kind: string, options: FileDialogOptions): Promise<string> {
  const { title, defaultPath = '', filters = [] } = options;
  const filter = filters.map(one => `${one.name}|${patterns(one).join(';')}`).join('|');
  const script =
    `$d=New-Object System.Windows.Forms.${kind};$d.Title=$env:DIALOG_TITLE;$d.Filter=$env:DIALOG_FILTER;` +
    'if($env:DIALOG_PATH){if(Test-Path -PathType Container $env:DIALOG_PATH){$d.InitialDirectory=$env:DIALOG_PATH}' +
    'else{$d.InitialDirectory=Split-Path $env:DIALOG_PATH;$d.FileName=Split-Path -Leaf $env:DIALOG_PATH}};' +
    "if($d.ShowDialog() -eq 'OK'){$d.FileName}";
  return powershell(run, script, { DIALOG_TITLE: title, DIALOG_FILTER: filter, DIALOG_PATH: defaultPath });
}

const windows: DialogTool = {
  open: async (run, options) => paths(await windowsFileDialog(run, 'OpenFileDialog', options)),
  save: async (run, options) => (await windowsFileDialog(run, 'SaveFileDialog', options)) || null,
  async ask(run, { title, text, no, isRisky }) {
    const buttons = no ? 'YesNoCancel' : 'OKCancel';
    const main = !isRisky ? 'Button1' : no ? 'Button3' : 'Button2';
    const options = `'${buttons}','None','${main}'`;
    const script = `[System.Windows.Forms.MessageBox]::Show($env:DIALOG_TEXT,$env:DIALOG_TITLE,${options})`;
    const answer = await powershell(run, script, { DIALOG_TITLE: title, DIALOG_TEXT: text });
    return answer === 'Yes' || answer === 'OK' ? 'yes' : answer === 'No' ? 'no' : 'cancel';
  },
};

function dialogTool(): DialogTool {
  if (process.platform === 'darwin') return macOS;
  if (process.platform === 'win32') return windows;
  if (isInstalled('zenity')) return zenity;
  if (isInstalled('kdialog')) return kdialog;
  throw new Error('Для диалогов нужна программа zenity или kdialog: установите одну из них');
}

const runFor =
  (window: AppWindow): Run =>
  async (program, args, env) =>
    runDialog(window, program, args, { ...(await findTextLocale()), ...env });

/** The chosen files; none when the user cancels. */
export const showOpenDialog = async (window: AppWindow, options: FileDialogOptions): Promise<string[]> =>
  dialogTool().open(runFor(window), options);

/** The chosen file, or null when the user cancels. */
export const showSaveDialog = async (window: AppWindow, options: FileDialogOptions): Promise<string | null> =>
  dialogTool().save(runFor(window), options);

/** The tools break no words: a file's very long name would take their buttons off the screen. */
const longWords = /(\S{40})\S{20,}(\S{19})/gu;

export const askQuestion = async (window: AppWindow, question: Question): Promise<Answer> =>
  dialogTool().ask(runFor(window), { ...question, text: question.text.replace(longWords, '$1…$2') });

import os from 'node:os';
import { isInstalled, runProgram } from './runProgram';

/** The system's own dialogs, shown by the tools that every desktop brings. */

interface FileFilter {
  name: string;
  extensions: string[];
}

interface FileDialogOptions {
  title?: string;
  defaultPath?: string;
  filters?: FileFilter[];
}

export interface Question {
  text: string;
  /** The labels of the two ways on and of the way back. */
  yes: string;
  no: string;
  cancel: string;
}

interface DialogTool {
  open(options: FileDialogOptions): Promise<string[]>;
  save(options: FileDialogOptions): Promise<string | null>;
  ask(question: Question): Promise<keyof Omit<Question, 'text'>>;
}

const patterns = ({ extensions }: FileFilter): string[] =>
  extensions.map(extension => (extension === '*' ? '*' : `*.${extension}`));

/** The answer of a dialog tool: its output, nothing when the user cancelled. */
async function ask(program: string, args: string[], env?: Record<string, string>): Promise<string> {
  const { code, output, errors } = await runProgram(program, args, env);
  if (code > 1) throw new Error(`${program}: ${errors.trim() || code}`);
  return code === 0 ? output : '';
}

const paths = (output: string): string[] => output.split(/\r?\n/).filter(Boolean);

function zenityArguments({ title, defaultPath, filters = [] }: FileDialogOptions): string[] {
  return [
    '--file-selection',
    ...(title ? [`--title=${title}`] : []),
    ...(defaultPath ? [`--filename=${defaultPath}`] : []),
    ...filters.map(filter => `--file-filter=${filter.name} | ${patterns(filter).join(' ')}`),
  ];
}

const zenity: DialogTool = {
  open: async options => paths(await ask('zenity', zenityArguments(options))),
  save: async options => (await ask('zenity', [...zenityArguments(options), '--save', '--confirm-overwrite'])) || null,
  async ask({ text, yes, no, cancel }) {
    const labels = [`--ok-label=${yes}`, `--cancel-label=${cancel}`, `--extra-button=${no}`];
    const { code, output } = await runProgram('zenity', ['--question', '--no-markup', `--text=${text}`, ...labels]);
    if (output === no) return 'no';
    return code === 0 ? 'yes' : 'cancel';
  },
};

function kdialogArguments(kind: string, { title, defaultPath, filters = [] }: FileDialogOptions): string[] {
  const lines = filters.map(filter => `${filter.name} (${patterns(filter).join(' ')})`);
  return [kind, defaultPath ?? os.homedir(), lines.join('\n'), ...(title ? ['--title', title] : [])];
}

const kdialog: DialogTool = {
  open: async options => paths(await ask('kdialog', kdialogArguments('--getopenfilename', options))),
  save: async options => (await ask('kdialog', kdialogArguments('--getsavefilename', options))) || null,
  async ask({ text, yes, no, cancel }) {
    const labels = ['--yes-label', yes, '--no-label', no, '--cancel-label', cancel];
    const { code } = await runProgram('kdialog', ['--yesnocancel', text, ...labels]);
    return code === 0 ? 'yes' : code === 1 ? 'no' : 'cancel';
  },
};

/** Texts reach the scripts as arguments, never as part of the script. */
const appleScript = (lines: string[], args: string[]): Promise<string> =>
  ask('osascript', [...lines.flatMap(line => ['-e', line]), ...args]);

function splitPath(file: string | undefined): [folder: string, name: string] {
  const at = (file ?? '').lastIndexOf('/');
  return at < 0 ? [os.homedir(), file ?? ''] : [file!.slice(0, at) || '/', file!.slice(at + 1)];
}

const macOS: DialogTool = {
  async open({ defaultPath }) {
    const script = [
      'on run argv',
      'POSIX path of (choose file default location (POSIX file (item 1 of argv)))',
      'end run',
    ];
    return paths(await appleScript(script, [splitPath(defaultPath)[0]]));
  },
  async save({ defaultPath }) {
    const script = [
      'on run argv',
      'POSIX path of (choose file name default location (POSIX file (item 1 of argv)) default name (item 2 of argv))',
      'end run',
    ];
    return (await appleScript(script, splitPath(defaultPath))) || null;
  },
  async ask({ text, yes, no, cancel }) {
    const script = [
      'on run argv',
      'display dialog (item 1 of argv) buttons {item 4 of argv, item 3 of argv, item 2 of argv} default button 3',
      'button returned of result',
      'end run',
    ];
    const answer = await appleScript(script, [text, yes, no, cancel]);
    return answer === yes ? 'yes' : answer === no ? 'no' : 'cancel';
  },
};

/** Texts reach PowerShell through its environment, never as part of the script. */
function powershell(script: string, env: Record<string, string>): Promise<string> {
  const load = 'Add-Type -AssemblyName System.Windows.Forms; [Console]::OutputEncoding=[Text.Encoding]::UTF8;';
  return ask('powershell', ['-NoProfile', '-STA', '-Command', load + script], env);
}

function windowsFileDialog(kind: string, { defaultPath = '', filters = [] }: FileDialogOptions): Promise<string> {
  const filter = filters.map(one => `${one.name}|${patterns(one).join(';')}`).join('|');
  const script =
    `$d=New-Object System.Windows.Forms.${kind};$d.Filter=$env:DIALOG_FILTER;` +
    'if($env:DIALOG_PATH){if(Test-Path -PathType Container $env:DIALOG_PATH){$d.InitialDirectory=$env:DIALOG_PATH}' +
    'else{$d.InitialDirectory=Split-Path $env:DIALOG_PATH;$d.FileName=Split-Path -Leaf $env:DIALOG_PATH}};' +
    "if($d.ShowDialog() -eq 'OK'){$d.FileName}";
  return powershell(script, { DIALOG_FILTER: filter, DIALOG_PATH: defaultPath });
}

const windows: DialogTool = {
  open: async options => paths(await windowsFileDialog('OpenFileDialog', options)),
  save: async options => (await windowsFileDialog('SaveFileDialog', options)) || null,
  async ask({ text }) {
    const script = "[System.Windows.Forms.MessageBox]::Show($env:DIALOG_TEXT,'Kestle','YesNoCancel')";
    const answer = await powershell(script, { DIALOG_TEXT: text });
    return answer === 'Yes' ? 'yes' : answer === 'No' ? 'no' : 'cancel';
  },
};

function dialogTool(): DialogTool {
  if (process.platform === 'darwin') return macOS;
  if (process.platform === 'win32') return windows;
  if (isInstalled('zenity')) return zenity;
  if (isInstalled('kdialog')) return kdialog;
  throw new Error('File dialogs need zenity or kdialog: install one of them');
}

/** The chosen files; none when the user cancels. */
export const showOpenDialog = async (options: FileDialogOptions): Promise<string[]> => dialogTool().open(options);

/** The chosen file, or null when the user cancels. */
export const showSaveDialog = async (options: FileDialogOptions): Promise<string | null> => dialogTool().save(options);

export const askQuestion = async (question: Question): Promise<'yes' | 'no' | 'cancel'> => dialogTool().ask(question);

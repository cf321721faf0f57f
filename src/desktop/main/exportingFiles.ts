import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import type { AppPage } from '../platform/AppPage';
import { HiddenBrowser } from '../platform/HiddenBrowser';
import { startPageServer } from '../platform/pageServer';
import { answerExport, loadPage } from './exporting';
import { type ExportCommand, type ExportOrder, help, isPicture, parseExportCommand } from './exportOrder';
import { serveReading } from './requests';
import { writeFile } from './saving';
import { userFiles } from './userFiles';

/** Exports from the command line: no window opens, and one that is open learns nothing of it. */

interface Job {
  source: string;
  /** Where the result goes, without the ending. */
  target: string;
}

/** The files of a folder that aren't hidden, in the order in which the system lists them. */
export function addDirectoryFiles(files: string[], folder: string, recursive: boolean): void {
  for (const entry of fs.readdirSync(folder, { withFileTypes: true })) {
    const file = path.join(folder, entry.name);
    if (entry.isFile() && !entry.name.startsWith('.')) files.push(file);
    else if (entry.isDirectory() && recursive) addDirectoryFiles(files, file, recursive);
  }
}

const isFolder = (file: string): boolean => fs.statSync(file, { throwIfNoEntry: false })?.isDirectory() ?? false;

const withoutEnding = (file: string): string =>
  path.join(path.dirname(file), path.basename(file).replace(/(?<=.)(\.kestle)?(\.[^.]+)?$/i, ''));

/** What there is to do, for whoever stands in a folder. */
export function findJobs({ order, sources, output, recursive }: ExportCommand, folder: string): Job[] {
  const given = [...new Set(sources.map(source => path.resolve(folder, source)))];
  const target = output === null ? null : path.resolve(folder, output);
  const isSingle = given.length === 1 && !isFolder(given[0]);
  if (target && isSingle && !/[\\/]$/.test(output!) && !isFolder(target)) {
    const ending = `.${order.format}`;
    return [
      { source: given[0], target: target.toLowerCase().endsWith(ending) ? target.slice(0, -ending.length) : target },
    ];
  }
  return given.flatMap(source => {
    const files: string[] = [];
    if (isFolder(source)) addDirectoryFiles(files, source, recursive);
    else return [{ source, target: withoutEnding(target ? path.join(target, path.basename(source)) : source) }];
    const documents = files.filter(file => /\.kestle$/i.test(file)).sort();
    // Documents of one name in different folders stay apart.
    const place = (file: string): string => (target ? path.join(target, path.relative(source, file)) : file);
    return documents.map(file => ({ source: file, target: withoutEnding(place(file)) }));
  });
}

const exportingPage = 'index.html?desktop=export';

/** What the page answers. */
interface Answer {
  failure?: string;
  warnings: string[];
  pageCount: number;
  data: string;
  isBase64: boolean;
}

/** Exports one document after the other in the same page; one that a document has ruined is replaced. */
class FileExporter {
  private page: AppPage | null = null;
  private readonly hidden: HiddenBrowser;
  private end: Promise<void> | null = null;
  private readonly sources: Set<string>;
  /** The results by their paths, with the documents that they come from. */
  private readonly written = new Map<string, string>();

  constructor(
    program: string,
    flags: string[],
    profiles: string,
    private readonly command: ExportCommand,
    jobs: Job[],
  ) {
    this.sources = new Set(jobs.map(({ source }) => source));
    const onRequest = (request: any): unknown => serveReading(request, this.hidden);
    this.hidden = new HiddenBrowser({ program, flags, profiles, userFiles, onRequest });
  }

  private async loadPage(): Promise<AppPage> {
    const page = await loadPage(this.hidden, exportingPage);
    page.on('message', (channel, parameters) => {
      if (channel === 'export') answerExport(this.hidden, page, parameters);
    });
    return page;
  }

  private async ask(name: string, request: object): Promise<Answer> {
    this.page ??= await this.loadPage();
    const answer = this.page.nextMessage<Answer>(`${name}-finished`);
    this.page.sendMessage(name, request);
    const result = await answer;
    if (result.failure) throw new Error(result.failure);
    for (const warning of result.warnings) console.error(`  ${warning}`);
    return result;
  }

  /** The orders for a document, each with what its result adds to the name. */
  private getOrders(pageCount: number): [order: ExportOrder, suffix: string][] {
    const { order, pages } = this.command;
    const from = pages?.from ?? 1;
    const to = Math.min(pages?.to ?? (isPicture(order) ? 1 : pageCount), pageCount);
    if (from > pageCount) throw new Error(`Нет страницы ${from}: в документе их ${pageCount}`);
    if (!isPicture(order)) return [[{ ...order, from: from - 1, to: to - 1 }, '']];
    // Names stay the same when the document gets more pages.
    const isNumbered = !!pages && pages.from !== pages.to;
    return Array.from({ length: to - from + 1 }, (_, i) => {
      const page = from + i;
      return [{ ...order, from: page - 1, to: page - 1 }, isNumbered ? `-${page}` : ''];
    });
  }

  private async write(file: string, source: string, { data, isBase64 }: Answer): Promise<void> {
    const other = this.written.get(file);
    if (other) throw new Error(`${file} уже создан из ${other}`);
    if (this.sources.has(file)) throw new Error(`Результат заменил бы документ ${file}`);
    fs.mkdirSync(path.dirname(file), { recursive: true });
    await writeFile(file, data, isBase64 ? 'base64' : 'utf-8');
    this.written.set(file, source);
    console.log(file);
  }

  /** Tells whether all of it went well. A page that can't be drawn doesn't keep the others back. */
  async export({ source, target }: Job): Promise<boolean> {
    let isDone = true;
    const attempt = async (work: () => Promise<void>): Promise<void> => {
      try {
        if (this.end) throw new Error('Экспорт прерван');
        await work();
      } catch (error) {
        console.error(`${source}: ${this.explain(error as Error)}`);
        isDone = false;
        this.page?.close();
        this.page = null;
      }
    };
    const open = (): Promise<Answer> => this.ask('open-file', { path: source });
    let orders: [order: ExportOrder, suffix: string][] = [];
    await attempt(async () => {
      orders = this.getOrders((await open()).pageCount);
    });
    for (const [order, suffix] of orders) {
      await attempt(async () => {
        if (!this.page) await open();
        await this.write(`${target}${suffix}.${order.format}`, source, await this.ask('export-pages', order));
      });
    }
    return isDone;
  }

  /** Browsers close a page that asks for more memory than there is. */
  private explain(error: Error): string {
    if (this.end) return 'Экспорт прерван';
    return this.page?.isClosed ? 'Документ слишком большой: не хватило памяти' : error.message;
  }

  get isClosed(): boolean {
    return !!this.end;
  }

  /** Ends the browser, and all that is still to be done. */
  close(): Promise<void> {
    this.end ??= this.hidden.close();
    return this.end;
  }
}

/** Exports what there is to do, in a browser of its own: the one of a program that runs stays as it is. */
async function runJobs(program: string, pages: string, command: ExportCommand, jobs: Job[]): Promise<boolean> {
  const profiles = fs.mkdtempSync(path.join(os.tmpdir(), 'kestle-export-'));
  const exporter = new FileExporter(program, await startPageServer(pages), profiles, command, jobs);
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => exporter.close());
  let isDone = true;
  for (const job of jobs) {
    isDone = (await exporter.export(job)) && isDone;
    if (exporter.isClosed) break;
  }
  await exporter.close();
  fs.rmSync(profiles, { recursive: true, force: true, maxRetries: 10 });
  return isDone;
}

/** Does what the command line says, and gives the exit code. */
export async function exportFiles(program: string, pages: string, args: string[], folder: string): Promise<number> {
  if (args.includes('--help')) {
    console.log(help);
    return 0;
  }
  let command: ExportCommand;
  let jobs: Job[];
  try {
    command = parseExportCommand(args);
    jobs = findJobs(command, folder);
    if (!jobs.length) throw new Error('В папке нет документов .kestle');
  } catch (error) {
    console.error(`${(error as Error).message}\nВсе параметры: npm start -- --help`);
    return 1;
  }
  return (await runJobs(program, pages, command, jobs)) ? 0 : 1;
}

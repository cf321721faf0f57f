/*
 * Offers a command line that converts one SVG file into a diagram file. `main` parses the
 * arguments and hands them to `convert`, which checks both paths, sets up the browser globals,
 * converts and only then writes. Errors found on the way end in `fail`, with a message and exit
 * code 1.
 */
import fs from 'node:fs';
import path from 'node:path';
import { createCanvas } from '@napi-rs/canvas';
import { Command } from 'commander';
import { JSDOM } from 'jsdom';
import { convertSvgToKestle } from '../../src/exchange/svg';

interface Options {
  output?: string;
  force?: boolean;
}

/** What the converter finds in a page. */
function provideGlobals(): void {
  const { DOMParser } = new JSDOM().window;
  function OffscreenCanvas(width: number, height: number): unknown {
    return createCanvas(width, height);
  }
  Object.assign(globalThis, { DOMParser, OffscreenCanvas });
}

/**
 * The return type `never` tells the compiler that nothing runs after a call, so callers need no
 * `return`.
 */
function fail(message: string): never {
  console.error(message);
  process.exit(1);
}

/** `folder` is where the user stands: relative paths start there. */
async function convert(folder: string, input: string, { output, force }: Options): Promise<void> {
  const source = path.resolve(folder, input);
  if (!fs.existsSync(source)) fail(`Ошибка: Входной файл "${source}" не существует`);
  if (!/\.svg$/i.test(source)) fail('Ошибка: Входной файл должен иметь расширение .svg');
  // Without an output path the result lies beside the input: `a/b.SVG` gives `a/b.kestle`.
  const target = path.resolve(folder, output ?? input.replace(/\.svg$/i, '.kestle'));
  if (fs.existsSync(target) && !force) {
    fail(`Ошибка: Выходной файл "${target}" уже существует. Используйте --force для перезаписи.`);
  }
  try {
    // Has to come before the conversion, which looks for these globals.
    provideGlobals();
    // Node keeps a byte order mark when it decodes UTF-8, and an XML declaration must be the very
    // first thing in the text.
    const diagram = await convertSvgToKestle(fs.readFileSync(source, 'utf8').replace(/^\uFEFF/, ''));
    fs.mkdirSync(path.dirname(target), { recursive: true });
    fs.writeFileSync(target, diagram);
  } catch (error) {
    fail(`Ошибка при конвертации: ${(error as Error).message || error}`);
  }
  console.log(`Успешно сконвертировано ${source} в ${target}`);
}

export async function main(args: string[], folder: string): Promise<void> {
  const program = new Command('svg2kestle').description('Библиотека для конвертирования SVG в Kestle').version('0.0.3');
  program
    .command('convert')
    .description('Конвертировать SVG файл в формат Kestle')
    .argument('<input>', 'Путь к входному SVG файлу')
    .option('-o, --output <path>', 'Путь к выходному файлу (по умолчанию: имя входного файла с расширением .kestle)')
    .option('-f, --force', 'Перезаписать выходной файл, если он существует')
    .action((input: string, options: Options) => convert(folder, input, options));
  // `user` means that the arguments start with the command itself, without the paths of Node and
  // the script.
  await program.parseAsync(args, { from: 'user' });
}

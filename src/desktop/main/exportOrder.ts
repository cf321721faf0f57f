import { parseArgs } from 'node:util';

/** What the command line asks of an export. */

type Format = 'png' | 'jpg' | 'webp' | 'svg' | 'pdf' | 'vsdx' | 'html' | 'xml';

/** What is made of one document, or of some of its pages. */
export interface ExportOrder {
  format: Format;
  /** The first and the last page, counted from 0. */
  from: number;
  to: number;
  scale: number;
  /** The size of the picture in pixels, in place of a scale. */
  width?: number;
  height?: number;
  border: number;
  /** The paper of a PDF file takes the size of the diagram. */
  crop: boolean;
  transparent: boolean;
  /** The file carries the document, and opens again as the diagram. */
  embed: boolean;
}

/** Pages as users count them, from 1. */
interface Pages {
  from: number;
  to: number;
}

export interface ExportCommand {
  order: Omit<ExportOrder, keyof Pages>;
  /** What the user says of the pages; without that, it depends on the format. */
  pages: Pages | null;
  sources: string[];
  output: string | null;
  recursive: boolean;
}

const pictures: Format[] = ['png', 'jpg', 'webp', 'svg'];

/** What only some formats know. */
const optionsOfFormats: Record<string, Format[]> = {
  pages: [...pictures, 'pdf'],
  scale: [...pictures, 'pdf'],
  border: [...pictures, 'pdf'],
  width: pictures,
  height: pictures,
  crop: ['pdf'],
  transparent: ['png', 'webp', 'svg', 'pdf'],
  embed: ['png', 'svg', 'pdf'],
};

const formats: string[] = [...pictures, 'pdf', 'vsdx', 'html', 'xml'];

/** Each of these formats has a file for every page. */
export const isPicture = ({ format }: Pick<ExportOrder, 'format'>): boolean => pictures.includes(format);

export const help = `Kestle, редактор диаграмм

  npm start [ФАЙЛ]                                        открыть окно
  npm start -- --create                                   открыть окно с новым документом
  npm start -- --export ФОРМАТ [ПАРАМЕТРЫ] ФАЙЛ|ПАПКА…    экспортировать без окна

Форматы: ${formats.join(', ')}. Из папок берутся файлы .kestle. Имеющиеся файлы заменяются.

  -o, --output ПУТЬ     файл или папка для результата; без этого он появится рядом с документом
  -r, --recursive       и вложенные папки
  -p, --pages СТРАНИЦЫ  2, 2-4 или all; без этого первая страница, а для PDF все. У нескольких картинок
                        номер страницы станет частью имени
  -s, --scale ЧИСЛО     масштаб: 2 увеличит вдвое
      --width ЧИСЛО     ширина картинки в пикселях
      --height ЧИСЛО    высота картинки в пикселях
  -b, --border ЧИСЛО    поля вокруг диаграммы в пикселях
      --crop            PDF: лист размером с диаграмму
  -t, --transparent     без фона (PNG, WebP, SVG, PDF)
  -e, --embed           вложить документ, чтобы файл можно было открыть и изменить (PNG, SVG, PDF)

Код возврата 0, если экспортировано всё, иначе 1.`;

const options = {
  export: { type: 'string' },
  output: { type: 'string', short: 'o' },
  recursive: { type: 'boolean', short: 'r' },
  pages: { type: 'string', short: 'p' },
  scale: { type: 'string', short: 's' },
  width: { type: 'string' },
  height: { type: 'string' },
  border: { type: 'string', short: 'b' },
  crop: { type: 'boolean' },
  transparent: { type: 'boolean', short: 't' },
  embed: { type: 'boolean', short: 'e' },
} as const;

function parsePages(text: string | undefined): Pages | null {
  if (text === undefined) return null;
  if (text === 'all') return { from: 1, to: Number.POSITIVE_INFINITY };
  const [, first, last = first] = /^(\d+)(?:-(\d+))?$/.exec(text) ?? [];
  const pages = { from: Number(first), to: Number(last) };
  if (!(pages.from >= 1 && pages.to >= pages.from)) {
    throw new Error(`--pages: «${text}» не номер страницы и не диапазон, такой как 2-4`);
  }
  return pages;
}

/** The parser says in English what is wrong. */
function readArguments(args: string[]) {
  try {
    return parseArgs({ args, options, allowPositionals: true });
  } catch (error) {
    const [option] = /'-.*?'/.exec((error as Error).message) ?? [''];
    const isUnknown = (error as NodeJS.ErrnoException).code === 'ERR_PARSE_ARGS_UNKNOWN_OPTION';
    throw new Error(isUnknown ? `Нет параметра ${option}` : `Значение параметра ${option} не подходит`);
  }
}

/** Reads what stands behind the program's name. What can't be meant is an error, which says what is wrong. */
export function parseExportCommand(args: string[]): ExportCommand {
  const { values, positionals } = readArguments(args);
  const format = values.export?.toLowerCase().replace('jpeg', 'jpg') as Format;
  if (!formats.includes(format))
    throw new Error(`--export: нет формата «${values.export}», есть ${formats.join(', ')}`);
  for (const [name, known] of Object.entries(optionsOfFormats)) {
    if (name in values && !known.includes(format)) throw new Error(`--${name}: только для ${known.join(', ')}`);
  }
  const toNumber = (name: 'scale' | 'width' | 'height' | 'border', least: number): number | undefined => {
    const text = values[name];
    if (text === undefined) return undefined;
    const number = Number(text);
    if (text.trim() && number >= least && Number.isFinite(number)) return number;
    throw new Error(`--${name}: «${text}» не подходит, нужно число от ${least}`);
  };
  if (!positionals.length) throw new Error('Не сказано, какие файлы экспортировать');
  const border = toNumber('border', 0) ?? 0;
  return {
    order: {
      format,
      scale: toNumber('scale', 0.01) ?? 1,
      // The borders leave room for something.
      width: toNumber('width', 2 * border + 1),
      height: toNumber('height', 2 * border + 1),
      border,
      crop: !!values.crop,
      transparent: !!values.transparent,
      embed: !!values.embed,
    },
    pages: parsePages(values.pages),
    sources: positionals,
    output: values.output ?? null,
    recursive: !!values.recursive,
  };
}

import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { drawAside, encodeDrawing } from './drawings';
import { isLibrary, isMiroData, isSvg, isVisioDrawing, mayHoldDiagram } from './fileContents';
import { fitSize, insertImageCell } from './imageCells';
import { readSvg } from './svgPictures';
import { drawDatabase } from './textDiagrams/databaseTables';

/** A file as it comes from a disk, a storage or a drop. */
export interface FileContent {
  name: string;
  /** A data URI of pictures and PDF documents, else the text. */
  data: string;
  /** The file itself, for formats that are no text. */
  getFile(): Promise<Blob>;
}

interface ForeignFormat {
  isFormatOf(name: string, data: string, ui: EditorUi): boolean;
  /** Gives the text of a diagram or a shape library. Rejects with nothing when the user knows already what is wrong. */
  convert(ui: EditorUi, content: FileContent): Promise<string>;
  /** The file only describes a diagram: where it lies on the page means nothing. */
  hasNoPlace?: boolean;
}

type Converter = (done: (xml: string) => void, error: (cause?: unknown) => void) => void;
const wait = (convert: Converter): Promise<string> => new Promise(convert);

const named =
  (...extensions: string[]) =>
  (name: string): boolean =>
    extensions.includes(name.slice(name.lastIndexOf('.') + 1).toLowerCase());

const isGraphML = (data: string): boolean => data.includes('<graphml ');
const readGraphML = (ui: EditorUi, { data }: FileContent): Promise<string> =>
  wait((done, error) => ui.importGraphML(data, done, error));

async function drawPicture(ui: EditorUi, text: string): Promise<string> {
  const { data, width, height } = await readSvg(ui, text);
  const place = { x: 0, y: 0, ...fitSize(width, height, ui.maxImageSize) };
  return encodeDrawing(ui, await drawAside(ui, graph => void insertImageCell(graph, data, place)));
}

/**
 * The formats of other programs, by which every way into the program goes: the commands for opening and importing, the
 * command line, and what is dropped. The first that fits is taken.
 */
const foreignFormats: ForeignFormat[] = [
  {
    isFormatOf: (name, data) => EditorUi.isVisioFilename(name) || isVisioDrawing(data),
    convert: async (ui, { name, getFile }) => {
      const file = await getFile();
      return wait((done, error) => ui.importVisio(file, done, error, name));
    },
  },
  // Programs that only compute with graphs don't say where anything is.
  {
    isFormatOf: (_name, data) => isGraphML(data) && !data.includes('Geometry'),
    convert: readGraphML,
    hasNoPlace: true,
  },
  { isFormatOf: (_name, data) => isGraphML(data), convert: readGraphML },
  {
    isFormatOf: (name, data, ui) => ui.isRemoteFileFormat(data, name),
    convert: (ui, { name, data }) => wait((done, error) => ui.convertRemotely(data, name, done, error)),
  },
  {
    isFormatOf: (_name, data, ui) => ui.isLucidChartData(data),
    convert: (ui, { data }) => wait((done, error) => ui.convertLucidChart(data, done, error)),
  },
  {
    isFormatOf: (_name, data) => isMiroData(data),
    convert: (ui, { data }) => wait((done, error) => ui.convertMiro(data, done, error)),
  },
  { isFormatOf: named('mmd', 'mermaid'), convert: (ui, { data }) => ui.drawMermaid(data), hasNoPlace: true },
  {
    isFormatOf: named('csv', 'tsv'),
    convert: async (ui, { data }) => encodeDrawing(ui, (await ui.drawCsv(data)).cells),
    hasNoPlace: true,
  },
  {
    isFormatOf: named('sql'),
    convert: async (ui, { data }) => encodeDrawing(ui, await drawAside(ui, graph => drawDatabase(graph, data))),
    hasNoPlace: true,
  },
  {
    isFormatOf: (_name, data) => data.startsWith('PK'),
    convert: async (ui, { name, getFile }) => {
      const file = new File([await getFile()], name);
      return wait((done, error) => ui.importZipFile(file, done, error));
    },
  },
  {
    isFormatOf: (_name, data) => isSvg(data) && !mayHoldDiagram(data),
    convert: (ui, { data }) => drawPicture(ui, data),
    hasNoPlace: true,
  },
];

/** The format of another program's file; null for diagrams and libraries of ours, whatever they are called. */
export function findForeignFormat(
  ui: EditorUi,
  { name, data }: Omit<FileContent, 'getFile'>,
): Pick<ForeignFormat, 'convert' | 'hasNoPlace'> | null {
  if (isLibrary(data) || ui.isCompatibleString(data)) return null;
  return foreignFormats.find(({ isFormatOf }) => isFormatOf(name, data, ui)) ?? null;
}

/** What a document is called that was made of a file in another format: saving it must not replace that file. */
export function getConvertedName(name: string, extension = 'kestle'): string {
  const dot = name.lastIndexOf('.');
  const base = dot < 0 ? name : name.slice(0, dot);
  return named(extension)(base) ? base : `${base}.${extension}`;
}

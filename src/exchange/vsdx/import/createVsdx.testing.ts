/*
 * Builds small drawing packages in memory. createVsdx wraps markup in the XML parts of a package,
 * links them by relationships and zips them into a File, while cells, box and outline write markup
 * that can go into its shapes. Names and markup are inserted without escaping, so callers must
 * pass text that is already valid XML.
 */
import { strToU8, zipSync } from 'fflate';

interface TestPage {
  name?: string;
  /** Markup of shapes. */
  shapes?: string;
  connects?: string;
  /** Markup in the page's sheet besides its size, which is 10 by 10 inches. */
  sheet?: string;
  attributes?: string;
}

interface TestMaster {
  name: string;
  shapes: string;
}

interface TestDrawing {
  pages?: TestPage[];
  masters?: TestMaster[];
  styles?: string;
  theme?: string;
  /**
   * Further files by their full path in the package, as text or bytes.
   */
  parts?: Record<string, string | Uint8Array>;
}

const schema = 'http://schemas.microsoft.com/office/visio/2012/main';
const relations = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
const root = (name: string, content: string): string =>
  `<?xml version="1.0" encoding="utf-8"?><${name} xmlns="${schema}" xmlns:r="${relations}">${content}</${name}>`;
/**
 * Ids follow the order of the targets, from rId1 on, so elements that refer to them must be
 * written in the same order.
 */
const relationships = (targets: string[], type: string): string =>
  `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">${targets
    .map((target, index) => `<Relationship Id="rId${index + 1}" Type="${relations}/${type}" Target="${target}"/>`)
    .join('')}</Relationships>`;

export const cells = (values: Record<string, string | number>): string =>
  Object.entries(values)
    .map(([name, value]) => `<Cell N="${name}" V="${value}"/>`)
    .join('');

/** A box by its centre and size in inches. */
export const box = (
  id: number,
  [x, y, width, height]: [number, number, number, number],
  content = '',
  attributes = '',
): string => {
  // The local pin lies at half the size, which makes the pin the centre. A box of [5, 5, 2, 1]
  // gets a local pin of 1 and 0.5 and reaches from 4 to 6 across and from 4.5 to 5.5 upwards.
  const pin = { PinX: x, PinY: y, Width: width, Height: height, LocPinX: width / 2, LocPinY: height / 2 };
  return `<Shape ID="${id}" Type="Shape" ${attributes}>${cells(pin)}${content}</Shape>`;
};

/**
 * Corners are fractions of width and height, and the last repeats the first to close the outline.
 */
const corners = ['MoveTo 0 0', 'LineTo 1 0', 'LineTo 1 1', 'LineTo 0 1', 'LineTo 0 0'];
/** The outline of a box of any size. */
export const outline = `<Section N="Geometry" IX="0">${corners
  .map(corner => corner.split(' '))
  .map(([type, x, y], index) => `<Row T="Rel${type}" IX="${index + 1}">${cells({ X: x, Y: y })}</Row>`)
  .join('')}</Section>`;

/** Writes a small package with the parts that drawings have. */
export function createVsdx(drawing: TestDrawing, name = 'test.vsdx'): File {
  const { pages = [], masters = [], styles = '', theme, parts = {} } = drawing;
  // Given parts can replace the three written here, but pages, masters and the theme are added
  // later and win over a part with the same path.
  const files: Record<string, string | Uint8Array> = {
    'visio/document.xml': root('VisioDocument', `<StyleSheets>${styles}</StyleSheets>`),
    'visio/pages/pages.xml': root(
      'Pages',
      pages
        .map((page, index) => {
          const sheet = `<PageSheet>${cells({ PageWidth: 10, PageHeight: 10 })}${page.sheet ?? ''}</PageSheet>`;
          const title = page.name ?? `Page-${index + 1}`;
          // Page IDs count from 0, relationships and file names from 1: the first page has ID 0,
          // rId1 and page1.xml.
          return `<Page ID="${index}" NameU="${title}" Name="${title}" ${page.attributes ?? ''}>${sheet}<Rel r:id="rId${index + 1}"/></Page>`;
        })
        .join(''),
    ),
    'visio/pages/_rels/pages.xml.rels': relationships(
      pages.map((_, index) => `page${index + 1}.xml`),
      'page',
    ),
    ...parts,
  };
  for (const [index, { shapes = '', connects = '' }] of pages.entries()) {
    const content = `<Shapes>${shapes}</Shapes><Connects>${connects}</Connects>`;
    files[`visio/pages/page${index + 1}.xml`] = root('PageContents', content);
  }
  // Without masters the package has no folder for them at all.
  if (masters.length) {
    const entry = ({ name }: TestMaster, index: number): string =>
      `<Master ID="${index + 1}" NameU="${name}" Name="${name}"><Rel r:id="rId${index + 1}"/></Master>`;
    files['visio/masters/masters.xml'] = root('Masters', masters.map(entry).join(''));
    const names = masters.map((_, index) => `master${index + 1}.xml`);
    files['visio/masters/_rels/masters.xml.rels'] = relationships(names, 'master');
    for (const [index, { shapes }] of masters.entries()) {
      files[`visio/masters/master${index + 1}.xml`] = root('MasterContents', `<Shapes>${shapes}</Shapes>`);
    }
  }
  // The theme is written as it is, without the root element that the other parts get, so it must
  // be a whole XML document.
  if (theme) {
    files['visio/_rels/document.xml.rels'] = relationships(['theme/theme1.xml'], 'theme');
    files['visio/theme/theme1.xml'] = theme;
  }
  // Zipping takes bytes, so text is encoded as UTF-8 and bytes pass unchanged.
  const entries = Object.entries(files).map(([path, content]) => [
    path,
    typeof content === 'string' ? strToU8(content) : content,
  ]);
  return new File([zipSync(Object.fromEntries(entries))], name);
}

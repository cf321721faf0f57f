/**
 * Contact sheets of every registered shape and line end, for looking at: `npm run gallery` opens this page and takes
 * the pictures.
 */
import '../../src/editor/shapes';
import '../../src/stencils';
import { qzMarker } from '../../src/core/shape/qzMarker';
import { qzShape } from '../../src/core/shape/qzShape';
import { qzPoint } from '../../src/core/util/qzPoint';
import { qzCellRenderer } from '../../src/core/view/qzCellRenderer';
import { Graph } from '../../src/editor/graph';
import { edgeSamples, furtherStyles, type Sample, vertexSamples } from './samples';

/**
 * The row's style is put before that of each sample. An empty name marks a row that continues the
 * shape above it.
 */
interface Row {
  name: string;
  style: string;
  samples: Sample[];
}

/**
 * The kind decides which samples head the columns, and whether draw inserts vertices or edges.
 */
interface Sheet {
  name: string;
  kind: 'vertices' | 'edges';
  rows: Row[];
}

/**
 * A full sheet is 30 + 11 * 105 = 1185 pixels high.
 */
const ROWS_PER_SHEET = 11;
const COLUMN = 145;
const ROW = 105;
const TITLE = { width: 150, height: 30 };

/**
 * Compares the methods themselves: a class counts as an edge shape once it, or a class between it
 * and qzShape, overrides paintEdgeShape.
 */
const isEdgeShape = (name: string): boolean =>
  qzCellRenderer.defaultShapes[name].prototype.paintEdgeShape !== qzShape.prototype.paintEdgeShape;

/**
 * 25 rows give three sheets of 11, 11 and 3, numbered from 1; no rows give no sheet.
 */
const split = (name: string, kind: Sheet['kind'], rows: Row[]): Sheet[] =>
  Array.from({ length: Math.ceil(rows.length / ROWS_PER_SHEET) }, (_, i) => ({
    name: `${name}-${i + 1}`,
    kind,
    rows: rows.slice(i * ROWS_PER_SHEET, (i + 1) * ROWS_PER_SHEET),
  }));

const vertexRows = (name: string): Row[] => {
  const style = `shape=${name};`;
  // A further style is its own title, by which draw knows that it needs a caption.
  const further = (furtherStyles[name] ?? []).map(title => ({ title, width: 110, height: 70, style: title }));
  const rows: Row[] = [{ name, style, samples: vertexSamples }];
  // A row takes no more samples than there are column heads, since draw looks up the head by the
  // sample's index.
  for (let i = 0; i < further.length; i += vertexSamples.length) {
    rows.push({ name: '', style, samples: further.slice(i, i + vertexSamples.length) });
  }
  return rows;
};

/** The sheets of all shapes whose name contains one of the words; of everything without words. */
const getSheets = (words: string[]): Sheet[] => {
  const isWanted = (name: string) => words.length === 0 || words.some(word => name.includes(word));
  const names = Object.keys(qzCellRenderer.defaultShapes).filter(isWanted);
  const families = new Map<string, string[]>();
  for (const name of names) {
    if (isEdgeShape(name)) continue;
    // Drops the first and the last part of the name: qzgraph.electrical.logic_gates.logic_gate
    // belongs to "electrical-logic_gates". A name of one or two parts leaves nothing and goes to
    // "shapes".
    const family = name.split('.').slice(1, -1).join('-') || 'shapes';
    families.set(family, [...(families.get(family) ?? []), name]);
  }
  const markers = Object.keys(qzMarker.markers).filter(isWanted);
  return [
    ...[...families].flatMap(([family, members]) => split(family, 'vertices', members.flatMap(vertexRows))),
    ...split(
      'edges',
      'edges',
      names.filter(isEdgeShape).map(name => ({ name, style: `shape=${name};endArrow=classic;`, samples: edgeSamples })),
    ),
    ...split(
      'line-ends',
      'edges',
      markers.map(name => ({ name, style: `endArrow=${name};`, samples: edgeSamples })),
    ),
  ];
};

/**
 * Replaces what the container shows, so the picture of one sheet has to be taken before the next
 * is drawn.
 */
const draw = ({ kind, rows }: Sheet, isDark: boolean): void => {
  const container = document.getElementById('sheet')!;
  container.replaceChildren();
  const samples = kind === 'edges' ? edgeSamples : vertexSamples;
  container.style.width = `${TITLE.width + samples.length * COLUMN}px`;
  container.style.height = `${TITLE.height + rows.length * ROW}px`;
  const ink = isDark ? '#f0f0f0' : '#000000';
  const colors = `strokeColor=${ink};fontColor=${ink};fillColor=${isDark ? '#1d3557' : '#dae8fc'};html=1;whiteSpace=wrap;`;
  const text = `text;html=1;strokeColor=none;fillColor=none;fontColor=${ink};whiteSpace=wrap;fontSize=`;

  const graph = new Graph(container);
  graph.setEnabled(false);
  graph.setGridEnabled(false);
  graph.background = isDark ? '#121212' : '#ffffff';
  const insert = (value: string, x: number, y: number, width: number, height: number, style: string) =>
    graph.insertVertex(null, null, value, x, y, width, height, style);
  graph.model.beginUpdate();
  samples.forEach(({ title }, i) => {
    insert(title, TITLE.width + i * COLUMN, 0, COLUMN, TITLE.height, `${text}11;fontStyle=2;`);
  });
  rows.forEach((row, i) => {
    const top = TITLE.height + i * ROW;
    insert(row.name, 0, top, TITLE.width, ROW, `${text}13;`);
    row.samples.forEach(({ title, width, height, style }, column) => {
      // Centres the sample in its cell: one of 110 by 70 has 17.5 pixels left on each side.
      const x = TITLE.width + column * COLUMN + (COLUMN - width) / 2;
      const y = top + (ROW - height) / 2;
      if (kind === 'vertices') {
        // Moved up by 5 to make room for a caption. With a height of 70, the shape spans 12.5 to
        // 82.5 in its row and the caption 83.5 to 103.5, within the 105.
        insert('Text', x, y - 5, width, height, colors + row.style + style);
        if (samples[column].title !== title) {
          // The spaces give the long style places to wrap.
          const caption = title.replaceAll(';', '; ');
          insert(caption, x - 15, y + height - 4, width + 30, 20, `${text}6;verticalAlign=top;`);
        }
        return;
      }
      // Relies on every row of edges naming a line end: edge shapes come with endArrow=classic,
      // and the rows of line ends with their own.
      const [, marker] = /endArrow=(\w+)/.exec(row.style)!;
      // "bends;" and "MARKER" are signs for this page, not parts of a style. The first asks for
      // the corners below; the second takes the row's line end.
      const own = style.replace('bends;', '').replace('MARKER', marker);
      const edge = graph.insertEdge(null, null, '', null, null, colors + row.style + own);
      // The edge has no terminals, so its ends are set as points, on a copy that then goes to the
      // model as a whole.
      const geometry = edge.geometry!.clone();
      geometry.setTerminalPoint(new qzPoint(x, y), true);
      geometry.setTerminalPoint(new qzPoint(x + width, y + height), false);
      if (style.startsWith('bends;')) {
        // Two corners at half the width lead the line across, down and across again.
        geometry.points = [new qzPoint(x + width / 2, y), new qzPoint(x + width / 2, y + height)];
      }
      graph.model.setGeometry(edge, geometry);
    });
  });
  graph.model.endUpdate();
};

Object.assign(window, { gallery: { getSheets, draw } });

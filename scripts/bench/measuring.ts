/** What a benchmark found: a row for each step, a column for each kind of figure. */
export interface Result {
  title: string;
  rows: Record<string, Record<string, number | string>>;
}

export type Benchmark = (size?: number) => Promise<Result[]>;

/** Browsers begin a frame this often, in milliseconds. */
const frameInterval = 1000 / 60;

/** Until the browser has painted what changed before; gives the time when it began and ended that. */
export const painted = (): Promise<{ start: number; end: number }> =>
  new Promise(resolve => {
    requestAnimationFrame(() => {
      const start = performance.now();
      const channel = new MessageChannel();
      channel.port1.onmessage = () => resolve({ start, end: performance.now() });
      channel.port2.postMessage(0);
    });
  });

export const pause = (milliseconds: number): Promise<void> =>
  new Promise(resolve => {
    setTimeout(resolve, milliseconds);
  });

const round = (value: number): number => Math.round(value * 10) / 10;

/**
 * The middle one of several runs, in milliseconds: how long the program worked, and how long it took until the result
 * was painted. The wait for the next frame of the screen doesn't count, except for frames that came late.
 */
export async function time(
  runs: number,
  step: (run: number) => unknown,
): Promise<{ working: number; painted: number }> {
  const working: number[] = [];
  const total: number[] = [];
  for (let run = 0; run < runs; run++) {
    await painted();
    const start = performance.now();
    await step(run);
    const done = performance.now();
    const frame = await painted();
    working.push(done - start);
    total.push(done - start + Math.max(0, frame.start - done - frameInterval) + frame.end - frame.start);
  }
  const middle = (times: number[]): number => round(times.sort((a, b) => a - b)[runs >> 1]);
  return { working: middle(working), painted: middle(total) };
}

const columns = 100;
const pitch = { x: 160, y: 100 };

export interface PageOptions {
  /** Number of vertices, and about as many edges. */
  count: number;
  vertexStyle?: string;
  edgeStyle?: string;
  /** Attributes of the cells' data; without any, cells have plain labels. */
  data?: string;
  /** The source and the target of the edge that comes with a vertex; by default this one and one in the next row. */
  endsOf?: (index: number) => [source: number, target: number] | null;
}

const isAtEnd = (index: number): boolean => index % columns === columns - 1;

/** A page of labelled vertices in rows of 100, with an edge from each. */
export function createPage({
  count,
  vertexStyle = 'rounded=1;',
  edgeStyle = 'edgeStyle=orthogonalEdgeStyle;',
  data,
  endsOf = index => [index, index + columns + (isAtEnd(index) ? 0 : 1)],
}: PageOptions): string {
  const withData = (id: string, label: string, cell: string): string =>
    data === undefined
      ? `<qzCell id="${id}" value="${label}" ${cell}</qzCell>`
      : `<UserObject id="${id}" label="${label}" ${data}><qzCell ${cell}</qzCell></UserObject>`;
  const cells = ['<qzCell id="0"/><qzCell id="1" parent="0"/>'];
  for (let i = 0; i < count; i++) {
    const place = `x="${(i % columns) * pitch.x}" y="${Math.floor(i / columns) * pitch.y}"`;
    const geometry = `<qzGeometry ${place} width="100" height="40" as="geometry"/>`;
    cells.push(withData(`v${i}`, `Step ${i}`, `style="${vertexStyle}" vertex="1" parent="1">${geometry}`));
  }
  for (let i = 0; i < count; i++) {
    const [source, target] = endsOf(i) ?? [count, count];
    if (target >= count) continue;
    const ends = `source="v${source}" target="v${target}"`;
    const geometry = '<qzGeometry relative="1" as="geometry"/>';
    cells.push(`<qzCell id="e${i}" style="${edgeStyle}" edge="1" parent="1" ${ends}>${geometry}</qzCell>`);
  }
  return `<qzGraphModel><root>${cells.join('')}</root></qzGraphModel>`;
}

/** The scale at which a page of rows fits into a container. */
export const wholePageScale = (width: number): number => width / (columns * pitch.x);

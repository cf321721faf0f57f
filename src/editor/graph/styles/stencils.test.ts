/*
 * Checks how stencils reach the registry when a lookup, a palette or a style with an inline
 * drawing asks for them. Most tests replace `loadStencil`, the step that fetches a file, so the
 * real path from name to file, parsing and registering runs on small sets made here. The registry
 * keeps what it has loaded from one test to the next, so each test needs set names that no other
 * has used.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import type { qzShape } from '../../../core/shape/qzShape';
import { qzStencilRegistry } from '../../../core/shape/qzStencilRegistry';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '..';
import { whenStencilsComeLate } from './stencils';

/**
 * The shape has a width but no height, so a palette is told 30 by the default of 80.
 */
const set = (name: string, shape: string): string =>
  `<shapes name="${name}"><shape name="${shape}" w="30"><foreground/></shape></shapes>`;
/**
 * The first key is the path derived from "qzgraph.valves.small_-_set.gate_valve": the last part is
 * dropped, dots become slashes and "_-_" becomes "_". The registered name keeps "_-_", as it comes
 * from the set's own name.
 */
const files: Record<string, string> = {
  'stencils/valves/small_set.xml': set('qzgraph.valves.small_-_set', 'Gate Valve'),
  'a.xml': `<stencils>${set('qzgraph.listed', 'First')}${set('qzgraph.listed', 'Second')}</stencils>`,
};
let requests: string[];

beforeEach(() => {
  requests = [];
  vi.spyOn(qzStencilRegistry, 'loadStencil').mockImplementation(file => {
    requests.push(file);
    return files[file] ? qzUtils.parseXml(files[file]) : null;
  });
});

describe('a stencil that a style names', () => {
  test('brings its set, named after its library', () => {
    expect(qzStencilRegistry.getStencil('qzgraph.valves.small_-_set.gate_valve')?.w0).toBe(30);
    // Shapes are registered in lower case with underscores. This miss asks for no file again,
    // since the set is already known.
    expect(qzStencilRegistry.getStencil('qzgraph.valves.small_-_set.Gate Valve')).toBeNull();
    expect(requests).toEqual(['stencils/valves/small_set.xml']);
  });

  test('brings the listed files of its library, but no scripts', () => {
    qzStencilRegistry.libraries['listed'] = ['a.js', 'a.xml'];
    expect(qzStencilRegistry.getStencil('qzgraph.listed.second')).not.toBeNull();
    expect(qzStencilRegistry.getStencil('qzgraph.listed.third')).toBeNull();
    expect(requests).toEqual(['a.xml']);
  });

  test('loads while the window goes on, for drawings that can wait', async () => {
    // Holds the answer to the latest request, so that the test decides when it arrives.
    let arrive = (): void => {};
    vi.spyOn(qzStencilRegistry, 'loadStencil').mockImplementation((file, done) => {
      requests.push(file);
      arrive = () => done!(file.includes('late') ? qzUtils.parseXml(set('qzgraph.late', 'One')) : null);
      return null;
    });
    // The array tells a drawing without its stencil, `[undefined]`, from the null that means
    // waiting.
    const draw = (name: string): unknown[] => [qzStencilRegistry.getStencil(name)?.w0];
    const retry = vi.fn();
    for (let i = 0; i < 2; i++) {
      expect(qzStencilRegistry.drawOrWait(() => draw('qzgraph.late.one'), retry)).toBeNull();
    }
    // The second drawing joins the request under way, yet each gets its own retry.
    expect(requests).toEqual(['stencils/late.xml']);
    expect(retry).not.toHaveBeenCalled();
    arrive();
    await expect.poll(() => retry.mock.calls.length).toBe(2);
    expect(qzStencilRegistry.drawOrWait(() => draw('qzgraph.late.one'), retry)).toEqual([30]);
    // A file that is missing holds nothing up for good.
    qzStencilRegistry.drawOrWait(() => draw('qzgraph.lost.one'), retry);
    arrive();
    await expect.poll(() => retry.mock.calls.length).toBe(3);
    // The failure is stored as null, which counts as known, so drawing no longer waits for it.
    expect(qzStencilRegistry.drawOrWait(() => draw('qzgraph.lost.one'), retry)).toEqual([undefined]);
  });

  test('comes once the network is back', async () => {
    let isOnline = false;
    vi.spyOn(console, 'error').mockImplementation(() => {});
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    vi.spyOn(qzStencilRegistry, 'loadStencil').mockImplementation((_file, done, fail) => {
      // A lookup without a callback throws here; the registry catches that and goes on trying in
      // the background.
      if (!done) throw new Error('offline');
      if (isOnline) done(qzUtils.parseXml(set('qzgraph.gap', 'One')));
      else fail!();
      return null;
    });
    const redraw = vi.fn();
    whenStencilsComeLate(redraw);
    expect(qzStencilRegistry.getStencil('qzgraph.gap.one')).toBeNull();
    isOnline = true;
    await expect.poll(() => redraw.mock.calls.length).toBe(1);
    expect(qzStencilRegistry.getStencil('qzgraph.gap.one')).not.toBeNull();
  });

  test('is looked for once when its set is missing', () => {
    for (let i = 0; i < 2; i++) expect(qzStencilRegistry.getStencil('qzgraph.missing.x')).toBeNull();
    // None of these names begins with "qzgraph.", so no file is derived from them.
    for (const name of ['rectangle', 'other.x', 'constructor']) qzStencilRegistry.getStencil(name);
    expect(requests).toEqual(['stencils/missing.xml']);
  });
});

test('palettes hear of all shapes of a set, again only on demand', () => {
  files['b.xml'] = set('B', 'One Two');
  const loaded = vi.fn();
  qzStencilRegistry.loadStencilSet('b.xml', loaded);
  qzStencilRegistry.loadStencilSet('b.xml', loaded);
  expect(loaded.mock.calls).toEqual([['b.', 'One_Two', 'One Two', 30, 80]]);
  // Forcing reports from the kept document: a second call, but still one request.
  qzStencilRegistry.loadStencilSet('b.xml', loaded, true);
  expect([loaded.mock.calls.length, requests.length]).toEqual([2, 1]);
});

describe('a stencil inside a style', () => {
  const shapeOf = (data: string): qzShape => {
    const graph = new Graph(document.body.appendChild(document.createElement('div')));
    const label = qzUtils.createXmlDocument().createElement('object');
    label.setAttribute('city', 'Rome');
    const cell = graph.insertVertex(null, null, label, 0, 0, 50, 50, `shape=stencil(${data});`);
    return graph.view.getState(cell)!.shape!;
  };

  test('is painted with the properties of the cell', () => {
    const text = '<text str="%city%" placeholders="1" x="1" y="1"/>';
    const shape = shapeOf(Graph.compress(`<shape w="9" h="9"><foreground>${text}</foreground></shape>`));
    expect(shape.stencil?.w0).toBe(9);
    expect(shape.node.textContent).toBe('Rome');
  });

  test('leaves the ordinary shape when it is broken', () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    // Both fail before anything is cached, are logged once each and fall back to the usual shape.
    for (const data of ['%%%', Graph.compress('<shape')]) expect(shapeOf(data).stencil).toBeNull();
    expect(log).toHaveBeenCalledTimes(2);
  });
});

import { qzStencil } from '../../../core/shape/qzStencil';
import { qzStencilRegistry } from '../../../core/shape/qzStencilRegistry';
import { keepTrying } from '../../../core/util/keepTrying';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzXmlRequest } from '../../../core/util/qzXmlRequest';
import { whenIdle } from '../../../core/util/whenIdle';
import { qzCellRenderer } from '../../../core/view/qzCellRenderer';
import { getFolder } from '../pageGlobals';

/** Reports a shape of a set: its name in styles is the package with the stencil name, in lower case. */
type StencilLoaded = (
  packageName: string,
  stencilName: string,
  displayName: string,
  width: number,
  height: number,
) => void;

const DEFAULT_SIZE = 80;
/** Milliseconds after which a set that has arrived is read even if the window is busy. */
const PATIENCE = 500;

const getRegistered = qzStencilRegistry.getStencil;
const handledFiles = new Set<string>();
/** What `drawOrWait` finds missing; null while drawing waits for its stencils. */
let missingFiles: Set<string> | null = null;

/** False when the server may have the file, but can't give it now. */
const isAnswered = (request: qzXmlRequest): boolean => {
  const status = request.getStatus() ?? 0;
  return status > 0 && status < 500 && status !== 429;
};

const getDocument = (request: qzXmlRequest): XMLDocument | null => {
  const status = request.getStatus() ?? 0;
  const xml = status >= 200 && status <= 299 ? request.getXml() : null;
  return xml?.documentElement && !xml.querySelector('parsererror') ? xml : null;
};

function installSet(file: string, xml: XMLDocument | null, postStencilLoad?: StencilLoaded | null): void {
  qzStencilRegistry.packages[file] = xml;
  if (xml) qzStencilRegistry.parseStencilSet(xml.documentElement, postStencilLoad, true);
}

/** Gets a file however long the network is gone; null when there is no such file. */
const fetchFile = (file: string): Promise<XMLDocument | null> =>
  keepTrying(() => new Promise((resolve, reject) => qzStencilRegistry.loadStencil(file, resolve, reject)));

/** Who waits for the files that are on their way: the palettes of a library share one. */
const waiting = new Map<string, (() => void)[]>();

async function fetchSet(file: string, done: () => void): Promise<void> {
  const others = waiting.get(file);
  if (others) {
    others.push(done);
    return;
  }
  const all = [done];
  waiting.set(file, all);
  const xml = await fetchFile(file);
  waiting.delete(file);
  if (!qzStencilRegistry.packages[file]) installSet(file, xml);
  for (const finish of all) finish();
}

/** Whether a set is only missing because the network is gone. */
export const isSetOnItsWay = (file: string): boolean => waiting.has(file);

const lateListeners = new Set<() => void>();

/** Calls the listener whenever stencils have come that drawings had to do without. */
export const whenStencilsComeLate = (listener: () => void): void => void lateListeners.add(listener);

/**
 * Stencils come in sets, a file for each family of shapes. A set is loaded when a diagram or a palette first needs one
 * of its shapes; palettes ask for whole sets.
 */
const stencils = {
  /** The files of the libraries whose files aren't named after them, by the library's base name. */
  libraries: Object.create(null) as Record<string, string[]>,
  /**
   * What was loaded: 1 for a library, by its base name; the document of a stencil set, by its path, or null after a
   * failure.
   */
  packages: Object.create(null) as Record<string, 1 | XMLDocument | null>,
  dynamicLoading: true,
  /**
   * Scripts in libraries are never run; shape classes are part of the program. The flag is there for those who set it.
   */
  allowEval: false,

  isFileLoaded(name: string): boolean {
    return handledFiles.has(name);
  },

  setFileLoaded(name: string): void {
    handledFiles.add(name);
  },

  /** Loads the library of a stencil that isn't registered yet. */
  getStencil(name: string): qzStencil | null {
    const stencil = getRegistered(name);
    if (stencil || qzCellRenderer.defaultShapes[name] || !qzStencilRegistry.dynamicLoading) return stencil;
    const base = qzStencilRegistry.getBasenameForStencil(name);
    if (base === null) return null;

    const { packages, libraries } = qzStencilRegistry;
    if (!Object.hasOwn(libraries, base)) {
      const file = `${getFolder('STENCIL_PATH')}/${base.replace('_-_', '_')}.xml`;
      if (!missingFiles) qzStencilRegistry.loadStencilSet(file);
      else if (!Object.hasOwn(packages, file) || waiting.has(file)) missingFiles.add(file);
    } else if (packages[base] !== 1) {
      for (const file of libraries[base]) {
        if (qzStencilRegistry.isFileLoaded(file)) continue;
        qzStencilRegistry.setFileLoaded(file);
        if (/\.xml$/i.test(file)) qzStencilRegistry.loadStencilSet(file);
      }
      packages[base] = 1;
    }
    return getRegistered(name);
  },

  /**
   * Draws something whose stencils may be in large files. When such a file is missing, null is returned, the file loads
   * while the window goes on, and `retry` is called.
   */
  drawOrWait<T>(draw: () => T, retry: () => void): T | null {
    const files = new Set<string>();
    const outer = missingFiles;
    missingFiles = files;
    try {
      const drawn = draw();
      if (!files.size) return drawn;
    } finally {
      missingFiles = outer;
    }
    for (const file of files) {
      fetchSet(file, () => {
        files.delete(file);
        if (!files.size) retry();
      });
    }
    return null;
  },

  /** "pid/valves" for "qzgraph.pid.valves.gate"; null for a name that belongs to no library. */
  getBasenameForStencil(name: unknown): string | null {
    if (typeof name !== 'string') return null;
    const [root, library, ...rest] = name.split('.');
    return root === 'qzgraph' && library ? [library, ...rest.slice(0, -1)].join('/') : null;
  },

  /**
   * Loads and registers a set, once, and reports its shapes. `force` reports them again for a set that is there, and
   * tries once more to load one that failed.
   */
  loadStencilSet(file: string, postStencilLoad?: StencilLoaded | null, force = false, async = false): void {
    const { packages } = qzStencilRegistry;
    const known = packages[file];
    if (known !== undefined && !force) return;
    if (known && known !== 1) {
      qzStencilRegistry.parseStencilSet(known.documentElement, postStencilLoad, false);
      return;
    }
    try {
      if (async) fetchFile(file).then(xml => installSet(file, xml, postStencilLoad));
      else installSet(file, qzStencilRegistry.loadStencil(file), postStencilLoad);
    } catch (error) {
      // Drawing asks for the stencils of a cell again and again, and each request would hold up the window.
      packages[file] = null;
      fetchSet(file, () => {
        if (packages[file]) for (const listener of lateListeners) listener();
      });
      console.error('error in loadStencilSet:', file, error);
    }
  },

  /**
   * Hands the document to `done`; without it, waits for the document and returns it. Null when there is none. When the
   * server doesn't answer, `fail` is called or an error thrown.
   */
  loadStencil(
    file: string,
    done?: ((xml: XMLDocument | null) => void) | null,
    fail: (error?: unknown) => void = () => done?.(null),
  ): XMLDocument | null {
    if (!done) {
      const request = qzUtils.load(file);
      if (!isAnswered(request)) throw new Error(`No answer: ${request.getStatus()}`);
      return getDocument(request);
    }
    qzUtils.get(
      file,
      request => {
        // Reading a large set takes as long as several frames, and the search asks for many sets at a time
        if (isAnswered(request)) whenIdle(() => done(getDocument(request)), PATIENCE);
        else fail(new Error(`No answer: ${request.getStatus()}`));
      },
      (_request, error) => fail(error),
    );
    return null;
  },

  parseStencilSet(root: Element, postStencilLoad?: StencilLoaded | null, install?: boolean | null): void {
    install ??= true;
    if (root.nodeName === 'stencils') {
      for (const set of root.children) {
        if (set.nodeName === 'shapes') qzStencilRegistry.parseStencilSet(set, postStencilLoad, install);
      }
      return;
    }
    const set = root.getAttribute('name');
    const packageName = set ? `${set.toLowerCase()}.` : '';
    for (const shape of root.children) {
      const displayName = shape.getAttribute('name');
      if (displayName === null) continue;
      const stencilName = displayName.replaceAll(' ', '_');
      if (install) qzStencilRegistry.addStencil(packageName + stencilName.toLowerCase(), new qzStencil(shape));
      const size = (key: string): number => Number.parseInt(shape.getAttribute(key) ?? '', 10) || DEFAULT_SIZE;
      postStencilLoad?.(packageName, stencilName, displayName, size('w'), size('h'));
    }
  },
};

type Stencils = typeof stencils;
declare module '../../../core/shape/qzStencilRegistry' {
  namespace qzStencilRegistry {
    let libraries: Stencils['libraries'];
    let packages: Stencils['packages'];
    let dynamicLoading: Stencils['dynamicLoading'];
    let allowEval: Stencils['allowEval'];
    let isFileLoaded: Stencils['isFileLoaded'];
    let setFileLoaded: Stencils['setFileLoaded'];
    let drawOrWait: Stencils['drawOrWait'];
    let getBasenameForStencil: Stencils['getBasenameForStencil'];
    let loadStencilSet: Stencils['loadStencilSet'];
    let loadStencil: Stencils['loadStencil'];
    let parseStencilSet: Stencils['parseStencilSet'];
  }
}
Object.assign(qzStencilRegistry, stencils);

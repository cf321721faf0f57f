import '../shapes';
import type { qzCell } from '../../core/model/qzCell';
import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../graph';
import { Editor } from './Editor';
import { EditorUi } from './EditorUi';

export interface TestWindow {
  ui: EditorUi;
  graph: Graph;
  /** Runs a command as menus do. */
  run: (name: string, trigger?: unknown) => void;
  addVertex: (style?: string, x?: number, y?: number, value?: string) => qzCell;
  addEdge: (source: qzCell, target: qzCell, style?: string) => qzCell;
}

/** Exports of a window take along the fonts that others have loaded in its page, and tell of those that can't be reached. */
function forgetFonts(): void {
  for (const [key, { elt }] of Object.entries(Graph.customFontElements)) {
    elt.remove();
    delete Graph.customFontElements[key];
  }
}

/** An editor window with an empty diagram, large enough to show cells. Each text is its key. */
export function openWindow(): TestWindow {
  qzResources.resources = new Proxy({}, { get: (_texts, key) => (key === 'decimalSign' ? '.' : key) });
  const container = document.createElement('div');
  Object.assign(container.style, { position: 'relative', width: '900px', height: '700px' });
  document.body.replaceChildren(container);
  forgetFonts();
  const ui = new EditorUi(new Editor(), container);
  const { graph } = ui.editor;
  // The page's styles would see to it that the canvas doesn't grow with the diagram.
  ui.diagramContainer.style.position = 'absolute';
  ui.refresh();
  return {
    ui,
    graph,
    run: (name, trigger) => {
      const action = ui.actions.get(name);
      if (!action) throw new Error(`no command ${name}`);
      action.funct(trigger);
    },
    addVertex: (style = '', x = 0, y = 0, value = '') => graph.insertVertex(null, null, value, x, y, 100, 60, style),
    addEdge: (source, target, style = '') => graph.insertEdge(null, null, '', source, target, style),
  };
}

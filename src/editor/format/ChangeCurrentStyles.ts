import type { StyleMap } from '../../core/types';
import type { EditorUi } from '../ui/EditorUi';
import { fireStyleChanged } from '../ui/styleChanges';

/** Sets the keys, or removes those without a value; returns what they were. */
function exchange(style: StyleMap, values: StyleMap): StyleMap {
  const previous: StyleMap = {};
  for (const [key, value] of Object.entries(values)) {
    previous[key] = style[key] ?? null;
    if (value == null) delete style[key];
    else style[key] = value;
  }
  return previous;
}

/** An undoable change of what new cells look like. Keys whose value is null are removed. */
export class ChangeCurrentStyles {
  constructor(
    private readonly ui: EditorUi,
    private vertexStyle: StyleMap,
    private edgeStyle: StyleMap,
    /** The page that the colours go with. */
    private background: string | null = ui.editor.graph.currentStylesBackground,
  ) {}

  execute(): void {
    const { graph } = this.ui.editor;
    this.vertexStyle = exchange(graph.currentVertexStyle, this.vertexStyle);
    this.edgeStyle = exchange(graph.currentEdgeStyle, this.edgeStyle);
    const { background } = this;
    this.background = graph.currentStylesBackground;
    graph.currentStylesBackground = background;
    fireStyleChanged(this.ui, [], [], []);
  }
}

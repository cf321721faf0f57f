/*
 * Shows an outline of the editor's graph in a floating window and passes wheel turns over it to
 * the graph as zoom steps. The outline is suspended while the window is hidden or minimized.
 */
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import type { qzOutline } from '../../core/view/qzOutline';
import type { EditorUi } from '../ui/EditorUi';
import { ToolWindow } from './ToolWindow';

/** The whole diagram in small, in which the visible part is moved and zoomed. */
export class OutlineWindow extends ToolWindow {
  private readonly outline: qzOutline;

  constructor(editorUi: EditorUi, x: number, y: number, width: number, height: number) {
    super(editorUi, qzResources.get('outline'), x, y, width, height, {
      minimumSize: [80, 80],
      // Read only when the window is destroyed, as the field gets its value after `super` returns.
      onDestroy: () => this.outline.destroy(),
    });
    this.content.classList.add('geOutline');
    this.outline = editorUi.createOutline(this.window);
    const suspend = (): void => this.outline.setSuspended(true);
    const resume = (): void => this.outline.setSuspended(false);
    for (const name of [qzEvent.HIDE, qzEvent.MINIMIZE]) this.window.addListener(name, suspend);
    for (const name of [qzEvent.SHOW, qzEvent.NORMALIZE]) this.window.addListener(name, resume);
    this.window.setVisible(true);
    this.outline.init(this.content);
    qzEvent.addMouseWheelListener((event, up, _force, _cx, _cy, growth) => this.zoom(event, up, growth), this.content);
  }

  private zoom(event: WheelEvent, zoomIn: boolean, growth?: number): void {
    if (!this.outline.svg?.contains(event.target as Node)) return;
    const { graph } = this.editorUi.editor;
    // Trackpads report pinches as broken steps
    const isPinch = event.deltaY !== undefined && !Number.isInteger(event.deltaY);
    // A pinch step of 2.5 with a zoomFactor of 1.2 gives 1 + 0.125 * 0.2 = 1.025.
    const factor = isPinch ? 1 + (Math.abs(event.deltaY) / 20) * (graph.zoomFactor - 1) : graph.zoomFactor;
    // The direction is in `zoomIn`, so the factor stays at 1 or above: a growth of 0.8 becomes
    // 1.25.
    graph.lazyZoom(zoomIn, true, null, growth ? Math.max(growth, 1 / growth) : factor);
    qzEvent.consume(event);
  }
}

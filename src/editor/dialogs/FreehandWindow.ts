/*
 * Puts the settings of the graph's freehand tool into a small window. The tool holds the state:
 * controls write to it, and update() reads color, width and drawing state back into the window.
 * Events of the graph and the editor run update() as well, so changes made elsewhere show up here.
 * Showing the window turns the tool on, and hiding it stops the drawing.
 */
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { qzFreehand } from '../freehand';
import { addDialogRow, createDialogButton } from '../ui/dialogParts';
import type { EditorUi } from '../ui/EditorUi';
import { showColor } from '../ui/showColor';
import { ColorDialog } from './ColorDialog';
import { ToolWindow } from './ToolWindow';

/**
 * Limits the width twice: as a hint to the browser's number field and as the real bound in
 * changeWidth().
 */
const MAX_WIDTH = 100;

/** How smooth strokes are, by the keys of the names that users see. */
const smoothings: Record<string, number> = {
  smoothingNone: qzFreehand.NO_SMOOTHING,
  smoothingMild: qzFreehand.MILD_SMOOTHING,
  smoothingNormal: qzFreehand.NORMAL_SMOOTHING,
  smoothingStrong: qzFreehand.VERY_SMOOTH_SMOOTHING,
  smoothingVeryStrong: qzFreehand.SUPER_SMOOTH_SMOOTHING,
  smoothingExtreme: qzFreehand.HYPER_SMOOTH_SMOOTHING,
};

/** The settings of the tool for drawing freehand, which is on as long as the window is open or until it is paused. */
export class FreehandWindow extends ToolWindow {
  private readonly tool: qzFreehand;
  private readonly colorButton = document.createElement('button');
  private readonly widthInput = document.createElement('input');
  private readonly drawButton: HTMLButtonElement;

  constructor(editorUi: EditorUi, x: number, y: number, width: number, height: number) {
    super(editorUi, qzResources.get('insertFreehand'), x, y, width, height, { resizable: false });
    const { graph } = editorUi.editor;
    this.tool = graph.freehand;
    this.content.classList.add('geFreehandWindow');

    this.colorButton.type = 'button';
    this.colorButton.className = 'geColorBtn';
    this.colorButton.ariaLabel = qzResources.get('strokeColor');
    this.colorButton.addEventListener('click', () => this.pickColor());
    addDialogRow(this.content, qzResources.get('strokeColor')).append(this.colorButton);

    // The browser still lets users type numbers outside this range, so changeWidth() has to limit
    // them.
    Object.assign(this.widthInput, { type: 'number', min: '1', max: String(MAX_WIDTH) });
    this.widthInput.ariaLabel = qzResources.get('lineWidth');
    this.widthInput.addEventListener('change', () => this.changeWidth());
    addDialogRow(this.content, qzResources.get('lineWidth')).append(this.widthInput);

    addDialogRow(this.content, qzResources.get('smoothing')).append(this.createSmoothingList());
    const brush = editorUi.addCheckbox(
      this.content,
      qzResources.get('brush'),
      this.tool.perfectFreehandMode,
      false,
      true,
    );
    brush.parentElement!.title = qzResources.get('brushHint');
    brush.addEventListener('change', () => {
      this.tool.perfectFreehandMode = brush.checked;
    });

    // The button starts without text; update() labels it by what a click would do next.
    this.drawButton = createDialogButton('', () => this.tool.setEnabled(!this.tool.enabled));
    this.content.append(this.drawButton);

    const update = (): void => this.update();
    // The second event matters because update() disables the button while the graph is disabled.
    for (const name of ['freehandStateChanged', 'enabledChanged']) graph.addListener(name, update);
    editorUi.addListener('styleChanged', update);
    this.window.addListener(qzEvent.SHOW, () => this.tool.setEnabled(true));
    this.window.addListener(qzEvent.HIDE, () => this.tool.stopDrawing());
    this.leaveKeysToCanvas();
  }

  private createSmoothingList(): HTMLSelectElement {
    const list = document.createElement('select');
    list.ariaLabel = qzResources.get('smoothing');
    // Options hold strings, so the change listener below turns the value back into a number.
    for (const [key, size] of Object.entries(smoothings)) list.add(new Option(qzResources.get(key), String(size)));
    // If the tool's size is none of those listed, the list shows no choice.
    list.value = String(this.tool.bufferSize);
    list.addEventListener('change', () => {
      this.tool.bufferSize = Number(list.value);
    });
    return list;
  }

  private pickColor(): void {
    const apply = (color: string): void => {
      this.tool.currentStrokeColor = color;
      this.update();
    };
    const { shapeForegroundColor } = this.editorUi.editor.graph;
    this.editorUi.pickColor(this.tool.getStrokeColor(true), apply, 'default', shapeForegroundColor);
  }

  private changeWidth(): void {
    const width = Number(this.widthInput.value);
    // Typing 250 gives 100. An empty field counts as 0 and, like a negative number, leaves the
    // tool's width alone.
    if (width > 0) this.tool.currentStrokeWidth = Math.min(width, MAX_WIDTH);
    // Also runs after a refused or limited entry, to put the width in force back into the field.
    this.update();
  }

  private update(): void {
    const { tool, colorButton, drawButton } = this;
    // This value may be the word 'default', which is shown as automatic. Others are looked up
    // without '#' and in capitals: '#ff0000' as 'FF0000'. A color that the table lacks has no
    // name.
    const color = tool.getStrokeColor(true);
    const name =
      color === 'default'
        ? qzResources.get('automatic')
        : ColorDialog.prototype.colorNames[color.replace(/^#/, '').toUpperCase()];
    showColor(colorButton, tool.getStrokeColor(), name);
    this.widthInput.value = String(tool.getStrokeWidth());
    drawButton.textContent = qzResources.get(tool.enabled ? 'stopDrawing' : 'startDrawing');
    drawButton.classList.toggle('gePrimaryBtn', !tool.enabled);
    drawButton.disabled = !tool.graph.isEnabled();
  }
}

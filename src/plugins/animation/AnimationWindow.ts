/*
 * Edits a text script and plays it in a preview pane of the same tool window. The text lives in
 * the attribute "animation" of the diagram's root cell: store writes it there, and refresh reads
 * it back through getSteps on model changes and when the window is shown. The step buttons append
 * lines for the selected cells and store them at once. Playing works on a cloned root in a
 * separate graph, because Animator changes cell styles, and stop destroys that graph.
 */
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { createDialogGraph } from '../../editor/dialogs/createDialogGraph';
import { ToolWindow } from '../../editor/dialogs/ToolWindow';
import type { Graph } from '../../editor/graph';
import { createDialogButton } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { Animator, getSteps } from './Animator';

/**
 * Animator hands the second word to setTimeout as milliseconds, so this line waits one second.
 */
const PAUSE = 'wait 1000';

/** Edits the script that shows the diagram step by step, beside a small picture in which it is tried. */
export class AnimationWindow extends ToolWindow {
  private readonly graph: Graph;
  private readonly script = document.createElement('textarea');
  private readonly picture = document.createElement('div');
  private preview: Graph | null = null;
  private animator: Animator | null = null;

  constructor(editorUi: EditorUi, x: number, y: number, width: number, height: number) {
    super(editorUi, qzResources.get('animationWindow'), x, y, width, height, {
      minimumSize: [420, 260],
      onDestroy: () => this.stop(),
    });
    this.graph = editorUi.editor.graph;
    const { script } = this;
    script.spellcheck = false;
    script.placeholder = qzResources.get('animationHint');
    script.addEventListener('change', () => this.store());
    Object.assign(script.style, { resize: 'none', font: '12px/1.6 monospace' });
    Object.assign(this.content.style, {
      display: 'grid',
      gridTemplate: 'auto 1fr auto / 220px 1fr',
      gap: '10px',
      padding: '12px',
    });
    this.content.append(this.createStepButtons(), script, this.picture, this.createPlayButtons());

    // A model change must not replace text that is still being typed, so a focused textarea is
    // left alone. Setting the value from code fires no change event, so this does not lead back
    // into store.
    const refresh = (): void => {
      if (document.activeElement !== script) script.value = getSteps(this.graph).join('\n');
    };
    this.graph.model.addListener(qzEvent.CHANGE, refresh);
    this.window.addListener(qzEvent.SHOW, refresh);
    this.window.addListener(qzEvent.HIDE, () => this.stop());
    refresh();
  }

  /** Steps for the selected cells, at the end of the script. */
  private createStepButtons(): HTMLElement {
    const row = document.createElement('div');
    Object.assign(row.style, { gridColumn: '1 / 3', display: 'flex', flexWrap: 'wrap', gap: '6px' });
    // One line per selected cell: with cells 2 and 5 selected, the fade button adds "show 2 fade"
    // and "show 5 fade".
    const add = (key: string, getStep: (id: string) => string): void => {
      const button = createDialogButton(qzResources.get(key), () => {
        const ids = this.graph.getSelectionCells().map(cell => cell.getId()!);
        if (ids.length === 0) this.editorUi.alert(qzResources.get('nothingIsSelected'));
        else this.addSteps(ids.map(getStep));
      });
      row.append(button);
    };
    add('animationWipeIn', id => `show ${id}`);
    add('animationFadeIn', id => `show ${id} fade`);
    add('animationHide', id => `hide ${id}`);
    add('animationFlow', id => `flow ${id}`);
    row.append(createDialogButton(qzResources.get('animationWait'), () => this.addSteps([PAUSE])));
    return row;
  }

  private createPlayButtons(): HTMLElement {
    const row = document.createElement('div');
    Object.assign(row.style, { gridColumn: '1 / 3', display: 'flex', justifyContent: 'end', gap: '8px' });
    const play = createDialogButton(qzResources.get('animationPlay'), () => this.play());
    play.classList.add('gePrimaryBtn');
    row.append(
      createDialogButton(qzResources.get('animationStop'), () => this.stop()),
      play,
    );
    return row;
  }

  private addSteps(steps: string[]): void {
    const { script } = this;
    // Dropping empty strings keeps a blank first line out when the script was empty. The explicit
    // store below is needed because the assignment fires no change event.
    script.value = [script.value.trimEnd(), ...steps].filter(Boolean).join('\n');
    script.scrollTop = script.scrollHeight;
    this.store();
  }

  /** Keeps the script with the diagram, as an edit like others. */
  private store(): void {
    const text = this.script.value.trim();
    // Without this test, leaving an unchanged script could add an edit that changes nothing.
    if (text === getSteps(this.graph).join('\n')) return;
    this.graph.setAttributeForCell(this.graph.model.getRoot(), 'animation', text || null);
  }

  /** Plays the script on a copy of the diagram. */
  private play(): void {
    this.stop();
    const { graph, picture } = this;
    const preview = createDialogGraph(this.editorUi, picture);
    preview.setEnabled(false);
    preview.model.setRoot(graph.model.cloneCells([graph.model.getRoot()], true)[0]);
    preview.fit(10);
    this.preview = preview;
    // Scripts name cells by their ids in the diagram, so Animator gets the original graph as its
    // source and pairs it with the copy by position in the tree. A new one is made each time,
    // since a stopped Animator ignores run until its pending wait is over.
    this.animator = new Animator(graph);
    this.animator.run(preview, this.script.value.split('\n'));
  }

  /**
   * May be called when nothing plays. A run that is inside a wait notices the stop when the wait
   * ends, and leaves before its next step could reach the destroyed preview.
   */
  private stop(): void {
    this.animator?.stop();
    this.animator = null;
    this.preview?.destroy();
    this.preview = null;
    this.picture.replaceChildren();
  }
}

/*
 * Runs the editor for a page that supplies the diagram and gets it back. `initializeEmbedMode`
 * blocks drawing and installs the message handler; each diagram that comes then passes through
 * `loadEmbeddedDiagram`, which opens it as the current file and resets the undo history. The first
 * one also ends the waiting and adds the buttons for saving and leaving. One that can't be read
 * closes the document, and drawing stays off until a readable one follows.
 */
import { extend, feature } from '../../core/compose';
import { transaction } from '../../core/model/transaction';
import { qzEventObject } from '../../core/util/qzEventObject';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { ctrlKey } from '../../editor/ui/shortcuts';
import type { App } from '../App/App';
import { EmbedFile } from '../files/EmbedFile';
import { MODE_EMBED } from '../files/modes';
import { extractDiagram } from '../formats/embeddedDiagrams';
import { hostChannel } from './hostChannel';
import { takeKeyboard } from './takeKeyboard';

const embedMode = feature<EditorUi>()({
  /** Shows nothing to draw on until the page that holds the editor has sent a diagram. */
  initializeEmbedMode(): void {
    this.setGraphEnabled(false);
    // Without a host no handler is installed, and the graph stays disabled.
    if (!hostChannel.host) return;
    if (urlParams.spin === '1' && !this.spinner.spin(document.body, qzResources.get('loading'))) return;
    let isFirst = true;
    this.installMessageHandler((xml, _event, modified, convertToSketch) => {
      // Later messages normally find the graph enabled. After a failed one there is no current
      // file, and the next has to enable it again.
      if (isFirst || !this.getCurrentFile()) this.setGraphEnabled(true);
      if (isFirst) {
        isFirst = false;
        this.spinner.stop();
        this.addEmbedButtons();
      }
      try {
        // Hosts may keep the pictures that they got
        this.loadEmbeddedDiagram(extractDiagram(xml) || this.emptyDiagramXml, !!modified, !!convertToSketch);
      } catch (error) {
        // What was drawn or saved now would replace the host's diagram, which can't be read but perhaps be mended
        this.closeDocument();
        this.hideWindows();
        // Passed on, so that the error still reaches whoever called the handler and can be
        // reported.
        throw error;
      }
    });
  },

  loadEmbeddedDiagram(xml: string, modified: boolean, convertToSketch: boolean): void {
    const { editor } = this;
    this.setCurrentFile(new EmbedFile(this, xml, {}));
    (this as unknown as App).mode = MODE_EMBED;
    this.setFileData(xml);
    if (convertToSketch) this.tryAndHandle(() => this.convertToSketch(), console.error);
    if (!editor.isChromelessView()) this.showLayersDialog();
    else if (editor.graph.isLightboxView()) this.lightboxFit();
    this.chromelessResize?.();
    // Opening and converting change the model themselves. The history is cleared and the modified
    // state set after both, so that the user can't undo the loading, and the state is the one that
    // the caller asked for.
    editor.undoManager.clear();
    editor.setModified(modified);
    this.updateUi();
    editor.fireEvent(new qzEventObject('fileLoaded'));
    takeKeyboard();
    this.format?.refresh();
  },

  /** Hosts may want the list of the layers at hand, as links to a diagram do. */
  showLayersDialog(): void {
    const { model } = this.editor.graph;
    // Hosts may load diagrams again and again, so the action is left alone while the window is
    // open. A single layer gives nothing to choose from.
    const isShown = this.actions.layersWindow?.window.isVisible();
    if (urlParams.layers === '1' && model.getChildCount(model.root) > 1 && !isShown)
      this.actions.get('layers')!.funct();
  },

  convertToSketch(): void {
    const { graph } = this.editor;
    const { model } = graph;
    graph.setGridEnabled(false);
    graph.pageVisible = false;
    this.editor.updateGraphComponents();
    const { sketchFontFamily, sketchFontSource } = Editor;
    transaction(model, () => {
      for (const cell of Object.values(model.cells ?? {})) {
        const style = cell.getStyle();
        if (!style) continue;
        // Helvetica counts as no choice of a font. A cell with `fontFamily=Courier;` keeps it and
        // just gets `sketch=1`, while one with `rounded=1` gets the sketch font too.
        const hasOwnFont = style.includes('fontFamily=') && !style.includes('fontFamily=Helvetica;');
        const font = hasOwnFont ? '' : `fontFamily=${sketchFontFamily};fontSource=${sketchFontSource};`;
        model.setStyle(cell, `${style};sketch=1;${font}`);
      }
    });
  },

  /** Shows or hides all that one draws with. In windows that only show diagrams, nobody draws. */
  setGraphEnabled(enabled: boolean): void {
    const { editor } = this;
    this.setDiagramVisible(enabled);
    editor.graph.setEnabled(enabled && (!editor.isChromelessView() || editor.editable));
    if (!enabled) this.hideWindows();
  },

  createEmbedButton(title: string, fn: () => void, shortcut?: string | null, primary = false): HTMLButtonElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = primary ? 'geBtn gePrimaryBtn' : 'geBtn';
    button.textContent = title;
    button.title = shortcut ? `${title} (${shortcut})` : title;
    button.addEventListener('click', fn);
    return button;
  },

  /** The buttons with which the user gives the diagram back to the host. */
  addEmbedButtons(): void {
    const { noSaveBtn, noExitBtn, saveAndExit, publishClose } = urlParams;
    const group = document.createElement('div');
    group.className = 'geEmbedButtons';
    const add = (key: string, action: string, shortcut: string | null, primary: boolean): void => {
      // The action is looked up at the click, and gets false in place of the click event: `save`
      // takes true as the wish to leave.
      const run = (): void => void this.actions.get(action)?.funct(false);
      group.append(this.createEmbedButton(qzResources.get(key), run, shortcut, primary));
    };
    const save = `${ctrlKey}+S`;
    // With both buttons, Ctrl+S belongs to the one that also leaves, and plain saving moves to
    // Ctrl+Shift+S. With `noSaveBtn=1`, leaving with a save becomes the primary button, unless
    // `saveAndExit=0` removes it as well.
    if (noSaveBtn !== '1') {
      add('save', 'save', saveAndExit === '1' ? `${ctrlKey}+Shift+S` : save, true);
      if (saveAndExit === '1') add('saveAndExit', 'saveAndExit', save, false);
    } else if (saveAndExit !== '0') {
      add(publishClose === '1' ? 'publish' : 'saveAndExit', 'saveAndExit', save, true);
    }
    if (noExitBtn !== '1') add(publishClose === '1' ? 'close' : 'exit', 'exit', null, false);
    this.toolbar?.staticElements.push(group);
    // The first place that exists is taken: the theme's own, then the toolbar, then the menu bar.
    (this.buttonContainer ?? this.toolbar?.container ?? this.menubarContainer).append(group);
  },
});

type EmbedMode = typeof embedMode;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends EmbedMode {
    /** Where a theme without toolbar has room for buttons. */
    buttonContainer: HTMLElement | null;
  }
}
extend(EditorUi, embedMode);
// Null until a theme sets it, so that `addEmbedButtons` falls back to the toolbar.
EditorUi.prototype.buttonContainer = null;

import { extend, feature, wrap } from '../../core/compose';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import { isEmbedded } from '../embed/hostChannel';

/** What decides whether the application's commands and menus are available. */
interface Situation {
  ui: EditorUi;
  file: any;
  isEnabled: boolean;
  /** The document can be edited. */
  isEditable: boolean;
  /** There is a diagram to look at, from a file or from the page that holds the editor. */
  isOpen: boolean;
  /** Copying, printing and exporting are not allowed, or there is nothing to copy. */
  isRestricted: boolean;
  /** The diagram is on view. */
  isShown: boolean;
}

type Condition = (situation: Situation) => boolean;

function getSituation(ui: EditorUi): Situation {
  const file = ui.getCurrentFile();
  const isEnabled = ui.editor.graph.isEnabled();
  const belongsToPage = isEmbedded && isEnabled;
  return {
    ui,
    file,
    isEnabled,
    isEditable: belongsToPage || !!file?.isEditable(),
    isOpen: belongsToPage || !!file,
    isRestricted: (!belongsToPage || urlParams.embedRT === '1') && (!file || file.isRestricted()),
    isShown: ui.diagramContainer.style.visibility !== 'hidden',
  };
}

const hasFile: Condition = ({ file }) => !!file;

/** Commands after every change of the selection or the document, beyond what the editor itself decides. */
const actionConditions: [condition: Condition, ...actions: string[]][] = [
  [({ ui, isEnabled, isEditable }) => isEnabled && isEditable && ui.canUndo(), 'undo'],
  [({ ui, isEnabled, isEditable }) => isEnabled && isEditable && ui.canRedo(), 'redo'],
  [({ file }) => !!file?.isEditable() && file.isAutosaveOptional(), 'autosave'],
  [({ isEnabled }) => isEnabled, 'createShape', 'customLayout', 'ravunaLayout', 'mathematicalTypesetting'],
  [({ isEnabled, file }) => isEnabled && !file?.isRestricted(), 'editDiagram'],
  [({ ui, isEnabled }) => isEnabled && ui.getSelectionState().vertices.length > 0, 'editGeometry'],
  [() => Editor.cssDarkMode, 'darkModeColors'],
  [({ isShown }) => isShown, 'tags', 'layers', 'outline'],
  [hasFile, 'save', 'saveAsTemplates'],
  [({ file }) => !!file?.isEditable(), 'properties'],
  // The page that holds the editor stores the document, and has to get it back.
  [({ file }) => !!file && !isEmbedded, 'saveAs', 'close'],
  [() => !isEmbedded, 'new', 'open'],
  [({ file }) => !!file && !file.isRestricted(), 'makeCopy'],
  [({ file }) => isEmbedded || !!file?.isRenamable(), 'rename'],
  [({ file }) => !!file?.move, 'moveToFolder'],
  [hasFile, 'share'],
  [
    ({ ui, isEnabled }) => isEnabled && !ui.editor.graph.isCellLocked(ui.editor.graph.getDefaultParent()),
    ...[
      'insertRectangle',
      'insertEllipse',
      'insertRhombus',
      'insertNote',
      'insertEdge',
      'insertText',
      'insertFreehand',
    ],
  ],
];

/** Commands and menus that depend only on the open file. */
const fileConditions: [condition: Condition, actions: string[], menus: string[]][] = [
  [({ isOpen }) => isOpen, ['zoomIn', 'zoomOut', 'smartFit', 'resetView'], ['edit', 'view', 'viewPanels', 'viewZoom']],
  [({ isRestricted }) => !isRestricted, ['makeCopy', 'print'], ['exportAs', 'embed']],
  [({ isEditable }) => isEditable, [], ['arrange', 'importFrom']],
  [({ isEnabled }) => !isEmbedded || isEnabled, [], ['extras', 'newLibrary', 'openLibraryFrom']],
];

/** Commands for what only some files have: the menus of all others leave them out. */
const offers: [condition: Condition, ...actions: string[]][] = [
  [({ ui }) => ui.commentsSupported(), 'comments'],
  [({ file }) => !!file?.isRevisionHistorySupported(), 'revisionHistory'],
  // Web pages and SVG pictures have a form of their own.
  [({ ui, file }) => !!file && !!ui.fileNode && !/\.(html|svg)$/i.test(file.getTitle() ?? ''), 'properties'],
  [({ file }) => !!file?.isRealtime(), 'showRemoteCursors', 'shareCursor'],
];

const availability = feature<EditorUi>()({
  /** Brings commands and menus in line with the open file. Runs when it opens, closes or changes its name or state. */
  updateUi(): void {
    this.updateActionStates();
    const situation = getSituation(this);
    for (const [condition, actions, menus] of fileConditions) {
      const isAvailable = condition(situation);
      for (const name of actions) this.actions.get(name)?.setEnabled(isAvailable);
      for (const name of menus) this.menus.get(name)?.setEnabled(isAvailable);
    }
    for (const [condition, ...names] of offers) {
      const isOffered = condition(situation);
      for (const name of names) {
        const action = this.actions.get(name);
        if (action) action.visible = isOffered;
      }
    }
  },
});

type Availability = typeof availability;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Availability {}
}
extend(EditorUi, availability);

wrap(
  EditorUi.prototype,
  'init',
  previous =>
    function () {
      previous.call(this);
      this.addListener('darkModeChanged', () => this.updateActionStates());
    },
);

wrap(
  EditorUi.prototype,
  'updateActionStates',
  previous =>
    function () {
      previous.call(this);
      const situation = getSituation(this);
      for (const [condition, ...names] of actionConditions) {
        const isAvailable = condition(situation);
        for (const name of names) this.actions.get(name)?.setEnabled(isAvailable);
      }
    },
);

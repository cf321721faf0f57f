import { extend, feature } from '../../../core/compose';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import type { Action } from '../Action';
import { describePlace, describeSelection } from '../describeSelection';
import { EditorUi } from './EditorUi';
import { atStart } from './startSteps';

/** Milliseconds in which further changes of the selection are told as one. */
const PAUSE = 100;

const describeCommand = (action: Action): string =>
  action.toggleAction
    ? qzResources.get(action.isSelected() ? 'switchedOn' : 'switchedOff', [action.label])
    : action.label;

/** What screen readers tell of the diagram, which they can't see on the canvas. */
const announcements = feature<EditorUi>()({
  /** Lets screen readers say a text, in place of what they haven't said yet. */
  announce(text: string): void {
    this.dropDescription?.();
    if (!this.announcer) {
      this.announcer = document.createElement('div');
      this.announcer.className = 'geAnnouncer';
      this.announcer.role = 'status';
      this.container.append(this.announcer);
    }
    // The same words are only told again in an element of their own
    const words = document.createElement('div');
    words.textContent = text;
    this.announcer.replaceChildren(words);
  },

  /** Tells what is selected, and again when its text or what it is connected to changes. */
  announceSelection(): void {
    const { graph } = this.editor;
    const container = this.diagramContainer;
    container.ariaLabel = qzResources.get('diagram');
    const describeCanvas = (): void => {
      const isEnabled = graph.isEnabled();
      // What is only read is a text for screen readers, whose own keys lead through it.
      container.role = isEnabled ? 'application' : 'document';
      container.setAttribute('aria-description', isEnabled ? qzResources.get('canvasKeys') : '');
    };
    graph.addListener('enabledChanged', describeCanvas);
    describeCanvas();
    // Screen readers may miss the first words in an element that has come with them
    this.announce('');

    let told = describeSelection(graph);
    let toldPlace: string[] = [];
    /** What the user has just done, as far as the selection doesn't say it. */
    let deed: string | null = null;
    /** The command that a key has run: it is told where nothing else tells what it has done. */
    let command: Action | null = null;
    let isChanged = false;
    let timer = 0;
    const tell = (isWanted: boolean): void => {
      if (graph.isEditing()) return;
      const text = describeSelection(graph);
      const place = describePlace(graph);
      const isOther = isWanted || text !== told;
      const news = isOther ? [text] : place.filter((part, i) => part !== toldPlace[i]);
      if (deed) news.unshift(deed);
      if (news.length === 0 && command && (isChanged || command.toggleAction)) news.push(describeCommand(command));
      if (news.length > 0) this.announce(news.join('; '));
      told = text;
      toldPlace = place;
      deed = command = null;
      isChanged = false;
    };
    let isNew = false;
    this.dropDescription = () => {
      window.clearTimeout(timer);
      isNew = isChanged = false;
      // Nor does the command tell it that a key is running
      told = describeSelection(graph);
      toldPlace = describePlace(graph);
    };
    const tellSoon = (isWanted: boolean): void => {
      isNew ||= isWanted;
      window.clearTimeout(timer);
      timer = window.setTimeout(() => {
        tell(isNew);
        isNew = false;
      }, PAUSE);
    };
    this.tellCommand = action => {
      command = action;
      tellSoon(false);
    };
    const deeds = [
      [this.editor.undoManager, qzEvent.UNDO, 'undone'],
      [this.editor.undoManager, qzEvent.REDO, 'redone'],
      [graph, qzEvent.CELLS_REMOVED, 'deleted'],
    ] as const;
    for (const [source, event, key] of deeds) {
      source.addListener(event, () => {
        deed = qzResources.get(key);
        tellSoon(false);
      });
    }
    // What a group was made for stays.
    graph.addListener(qzEvent.UNGROUP_CELLS, () => {
      deed = null;
    });
    this.editor.addListener('pageSelected', () => {
      deed = this.currentPage?.getName() ?? null;
      tellSoon(false);
    });
    graph.addListener(qzEvent.EDITING_STARTED, () => {
      const { textarea } = graph.cellEditor;
      if (!textarea) return;
      textarea.role = 'textbox';
      textarea.ariaMultiLine = 'true';
      textarea.ariaLabel = qzResources.get('text');
      textarea.setAttribute('aria-description', qzResources.get('labelKeys'));
    });
    graph.getSelectionModel().addListener(qzEvent.CHANGE, () => tellSoon(true));
    graph.model.addListener(qzEvent.CHANGE, () => {
      isChanged = true;
      tellSoon(false);
    });
    container.addEventListener('focus', () => {
      if (!graph.isSelectionEmpty()) tellSoon(true);
    });
    this.destroyFunctions?.push(() => window.clearTimeout(timer));
  },
});

type Announcements = typeof announcements;
declare module './EditorUi' {
  interface EditorUi extends Announcements {
    /** What screen readers tell as soon as it changes. */
    announcer: HTMLElement | null;
    /** Gives up telling what was selected a moment ago. */
    dropDescription: (() => void) | null;
    /** Has what a key has done told. */
    tellCommand: ((action: Action) => void) | null;
  }
}
extend(EditorUi, announcements);
Object.assign(EditorUi.prototype, { announcer: null, dropDescription: null, tellCommand: null });

atStart({
  run: ui => {
    if (!ui.editor.isChromelessView()) ui.announceSelection();
  },
});

import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { DraftDialog } from '../dialogs/DraftDialog';
import { App } from './App';

/** The unsaved state of a document, as the browser's database keeps it. */
export interface StoredDraft {
  key: string;
  type: string;
  modified: number;
  data: string;
  title?: string;
  fileObject: { path: string } | null;
  aliveCheck: string;
}

const draftPrefix = '.draft_';
const aliveKey = '.draft-alive-check';
/** Other windows need a moment to mark their drafts in the database. */
const answerTime = 300;

const drafts = feature<App>()({
  /** Offers documents that no open window owns, which a crash has left behind. */
  checkDrafts(): void {
    const guid = Editor.guid();
    const goOn = (found: StoredDraft[]): void => {
      if (found.length === 1) this.openDraft(found[0]);
      else if (found.length) this.showDrafts(found);
      else if (urlParams.splash === '0') this.createBlankFile();
      else this.loadFile();
    };
    try {
      localStorage.setItem(aliveKey, guid);
      setTimeout(() => {
        localStorage.removeItem(aliveKey);
        this.filterDrafts(null, guid, goOn);
      }, answerTime);
    } catch {
      goOn([]);
    }
  },

  /** Marks the drafts of this window when another one looks for orphans. */
  answerAliveChecks(): void {
    const answer = (event: StorageEvent): void => {
      if (event.key !== aliveKey || !event.newValue) return;
      this.draftAliveCheck = event.newValue;
      const file = this.getCurrentFile();
      // Documents that have their place keep their drafts there.
      if (file?.isModified() && !file.fileObject) file.saveDraft();
    };
    window.addEventListener('storage', answer);
    this.destroyFunctions?.push(() => window.removeEventListener('storage', answer));
  },

  /** The drafts of a file, or those of documents without one. */
  filterDrafts(filePath: string | null, guid: string, callback: (drafts: StoredDraft[]) => void): void {
    const found: StoredDraft[] = [];
    const keep = (items: { key: string; data: string }[]): void => {
      for (const { key, data } of items) {
        if (!key.startsWith(draftPrefix)) continue;
        try {
          const draft: StoredDraft = JSON.parse(data);
          const isWanted = (draft.fileObject?.path ?? null) === filePath;
          if (draft.type === 'draft' && draft.aliveCheck !== guid && isWanted) found.push({ ...draft, key });
        } catch {
          // Not a draft of this program.
        }
      }
      callback(found);
    };
    this.getDatabaseItems(keep, () => callback(found));
  },

  /** The document that is open again takes over the record of its draft: the work is stored at every moment. */
  openDraft(draft: StoredDraft): void {
    this.loadDraft(draft.data, () => {
      const file = this.getCurrentFile();
      if (!file || !EditorUi.enableDrafts) {
        this.removeDatabaseItem(draft.key);
        return;
      }
      file.usedDraftId = draft.key.slice(draftPrefix.length);
      file.saveDraft();
    });
  },

  loadDraft(xml: string, success?: (() => void) | null): void {
    this.createFile(
      this.defaultFilename,
      xml,
      null,
      null,
      () => {
        setTimeout(() => {
          this.getCurrentFile()?.fileChanged();
          success?.();
        });
      },
      null,
      null,
      true,
    );
  },

  showDrafts(found: StoredDraft[]): void {
    const dialog = new DraftDialog(this, {
      title: qzResources.get('selectDraft'),
      drafts: found,
      open: draft => {
        this.hideDialog();
        this.openDraft(draft);
      },
      discard: (draft, success) => this.removeDatabaseItem(draft.key, success),
    });
    this.showDialog(dialog.container, 560, 420, true, false, cancel => {
      if (cancel) this.loadFile();
    });
    dialog.init();
  },
});

type Drafts = typeof drafts;
declare module './App' {
  interface App extends Drafts {
    draftAliveCheck: string;
  }
}
extend(App, drafts);
App.prototype.draftAliveCheck = '';

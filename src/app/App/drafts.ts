import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { DraftDialog } from '../dialogs/DraftDialog';
import { getClaimedDrafts, takeDraft } from '../files/draftClaims';
import { App } from './App';

/** The unsaved state of a document, as the browser's database keeps it. */
export interface StoredDraft {
  key: string;
  type: string;
  modified: number;
  data: string;
  title?: string;
  fileObject: { path: string } | null;
}

const draftPrefix = '.draft_';

const drafts = feature<App>()({
  /** Offers documents that no open window owns, which a crash has left behind. */
  checkDrafts(): void {
    this.filterDrafts(null, async found => {
      // The user may have opened one meanwhile
      if (this.getCurrentFile()) return;
      const isClear = found.length === 1 && this.isDocument(found[0].data);
      if (isClear && (await takeDraft(found[0].key))) this.openDraft(found[0]);
      else if (found.length && !isClear) this.showDrafts(found);
      else if (urlParams['smart-template']) this.createFromTemplate();
      else if (urlParams.splash === '0') this.createBlankFile();
      else this.loadFile();
    });
  },

  /** A damaged draft is listed, so that its user can be rid of it. */
  isDocument(data: string): boolean {
    try {
      return this.parseDocument(data) !== null;
    } catch {
      return false;
    }
  },

  /** Begins with a diagram that is described in words, or with a template where nothing draws such diagrams. */
  createFromTemplate(): void {
    const choose = (): void => void this.actions.get('insertTemplate')!.funct();
    this.createDocument(this.defaultFilename, { tempFile: true, onLoaded: choose });
  },

  /** Whether a draft is that of a file, or for `null` that of a document without one. */
  async isDraftOf({ fileObject }: StoredDraft, filePath: string | null): Promise<boolean> {
    return (fileObject?.path ?? null) === filePath;
  },

  /** The drafts of a file, or those of documents without one, as far as no open window is at work on them. */
  filterDrafts(filePath: string | null, callback: (drafts: StoredDraft[]) => void): void {
    const select = async (items: { key: string; data: string }[]): Promise<StoredDraft[]> => {
      const claimed = await getClaimedDrafts();
      const found: StoredDraft[] = [];
      for (const { key, data } of items) {
        if (!key.startsWith(draftPrefix) || claimed.has(key)) continue;
        try {
          const draft: StoredDraft = JSON.parse(data);
          const isDraft = draft.type === 'draft' && !!draft.data;
          if (isDraft && (await this.isDraftOf(draft, filePath))) found.push({ ...draft, key });
        } catch {
          // Other programs of the same site may keep entries here that are no drafts.
        }
      }
      return found;
    };
    this.getDatabaseItems(
      items =>
        void select(items)
          .catch(() => [])
          .then(callback),
      () => callback([]),
    );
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
      if (draft.title) file.rename(draft.title);
      file.saveDraft();
    });
  },

  loadDraft(xml: string, success?: (() => void) | null): void {
    this.createDocument(this.defaultFilename, {
      data: xml,
      done: () => {
        setTimeout(() => {
          this.getCurrentFile()?.fileChanged();
          success?.();
        });
      },
      tempFile: true,
    });
  },

  showDrafts(found: StoredDraft[]): void {
    const dialog = DraftDialog.create(this, {
      title: qzResources.get('selectDraft'),
      drafts: found,
      open: async draft => {
        this.hideDialog();
        // Another window may have opened it since the list was made: this one gets a copy.
        const isOwn = await takeDraft(draft.key);
        this.openDraft(isOwn ? draft : { ...draft, key: draftPrefix + Editor.guid() });
      },
      discard: async (draft, success) => {
        if (await takeDraft(draft.key)) this.removeDatabaseItem(draft.key, success);
        else success();
      },
    });
    const frame = { width: 560, height: 420, closable: false };
    this.askWithoutDocument(dialog.container, frame, () => this.loadFile());
    dialog.init();
  },
});

type Drafts = typeof drafts;
declare module './App' {
  interface App extends Drafts {}
}
extend(App, drafts);

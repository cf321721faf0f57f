import { extend, feature } from '../../../core/compose';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzResources } from '../../../core/util/qzResources';
import { hashText } from '../../../editor/diff/contentHash';
import { Editor } from '../../../editor/ui/Editor';
import type { CorvaneFileSync } from '../../sync/CorvaneFileSync';
import { MODE_GOOGLE } from '../modes';
import { CorvaneFile } from './CorvaneFile';

/** Options of a document: changing one is an edit like a change of its cells. */
const graphOptionEvents = ['gridSizeChanged', 'shadowVisibleChanged'];
const windowOptionEvents = [
  ...['pageFormatChanged', 'pageScaleChanged', 'backgroundColorChanged', 'backgroundImageChanged'],
  ...['foldingEnabledChanged', 'mathEnabledChanged', 'gridEnabledChanged', 'guidesEnabledChanged'],
  ...['tooltipsEnabledChanged', 'pageViewChanged', 'connectionPointsChanged', 'connectionArrowsChanged'],
];

const opening = feature<CorvaneFile>()({
  /** Shows the file in its window, unless that shows the document already. */
  open(isShown = false): void {
    this.stats.opened++;
    const data = this.getData();
    if (data) {
      if (!isShown) {
        this.showData(data);
        this.identifyOnlyPage(data);
      }
      this.rememberCompression();
      if (!this.isModified()) this.rememberOpenedPages();
      else if (!this.shadowPages && !this.shadowData) this.setShadowData(data);
    }
    // Others can add cells to the same page: with equal ids, one of two would get lost.
    this.ui.editor.graph.model.prefix = `${Editor.guid()}-`;
    this.installListeners();
    if (this.isSyncSupported()) this.startSync();
  },

  /** Loading is no edit, also when the file is open already. */
  showData(data: string): void {
    const { changeListenerEnabled } = this;
    this.changeListenerEnabled = false;
    try {
      this.ui.setFileData(data);
    } finally {
      this.changeListenerEnabled = changeListenerEnabled;
    }
  },

  /**
   * A bare model names no page. Two people who have opened the same one mean the same page, though: with ids of their own, the
   * file would have both versions of it after they have saved.
   */
  identifyOnlyPage(data: string): void {
    const isBareModel = /^\s*(<\?xml[^>]*>\s*)?<qzGraphModel\b/.test(data);
    const isDrawnOn = /<qzCell [^>]*(vertex|edge)=/.test(data);
    if (this.getMode() === null || !isBareModel || !isDrawnOn) return;
    this.ui.pages?.[0].node.setAttribute('id', `page-${hashText(data) >>> 0}`);
  },

  /** Counts edits of the open document from now on. */
  installListeners(): void {
    if (this.changeListener) return;
    this.changeListener = (_sender, event) => {
      const isIgnored = !this.changeListenerEnabled || event?.getProperty('edit')?.ignoreEdit;
      // The window may be loading another document, which can still fail.
      if (isIgnored || !this.isCurrent() || !this.isEditable()) return;
      this.notice = null;
      this.fileChanged();
    };
    const { ui, changeListener } = this;
    const { graph } = ui.editor;
    graph.model.addListener(qzEvent.CHANGE, changeListener);
    for (const name of graphOptionEvents) graph.addListener(name, changeListener);
    for (const name of windowOptionEvents) ui.addListener(name, changeListener);
    this.followTyping();
  },

  removeListeners(): void {
    const { ui, changeListener } = this;
    this.changeListener = null;
    this.stopFollowingTyping();
    if (!changeListener || !ui.editor) return;
    for (const source of [ui.editor.graph.model, ui.editor.graph, ui]) source.removeListener(changeListener);
  },

  startSync(): void {
    const { editor } = this.ui;
    const isWanted = urlParams.rt === '1' || !editor.isChromelessView() || editor.editable;
    if (!['auto', 'fast'].includes(CorvaneFile.SYNC) || urlParams.stealth === '1' || !isWanted) return;
    this.sync ??= this.createSync();
    this.addListener('realtimeStateChanged', () => this.ui.fireEvent(new qzEventObject('realtimeStateChanged')));
    this.sync?.start();
  },

  /** The kinds that need it bring it along: the others shall not have to load it. */
  createSync(): CorvaneFileSync | null {
    return null;
  },

  /** `unloading` tells that the page is about to go, which the user may still prevent. */
  close(unloading = false): void {
    this.stats.closed++;
    if (unloading) this.sync?.stop();
    else this.release();
  },

  destroy(): void {
    this.stats.destroyed++;
    this.release();
  },

  /** Ends everything that would still act on the window's document, which is another one from now on. */
  release(): void {
    this.removeListeners();
    this.clearAutosave();
    this.clearDraftTimer();
    this.sync?.destroy();
    this.sync = null;
  },

  /** Offers to share the file; storages that can do so themselves replace this. */
  share(): void {
    const { ui } = this;
    if (!ui.drive) {
      ui.alert(qzResources.get('sharingAvailable'), null, 380);
      return;
    }
    ui.ask(qzResources.get('saveItToGoogleDriveToCollaborate', [this.getTitle()]), {
      ok: () => ui.pickFolder?.(MODE_GOOGLE, folderId => this.moveToDrive(folderId)),
      okLabel: qzResources.get('saveToGoogleDrive', null, 'Save to Google Drive'),
      cancelLabel: qzResources.get('cancel'),
    });
  },

  moveToDrive(folderId: string): void {
    const { ui } = this;
    const { graph } = ui.editor;
    const { currentPage } = ui;
    const selection = graph.getSelectionCells();
    const viewState = graph.getViewState();
    const data = ui.getFileText({ file: this });
    const share = (): void => {
      if (currentPage) ui.restoreViewState(currentPage, viewState, selection);
      ui.actions.get('share')?.funct();
    };
    ui.createFile?.(this.getTitle() ?? ui.defaultFilename, data, null, MODE_GOOGLE, share, true, folderId);
  },
});

type Opening = typeof opening;
declare module './CorvaneFile' {
  interface CorvaneFile extends Opening {}
}
extend(CorvaneFile, opening);

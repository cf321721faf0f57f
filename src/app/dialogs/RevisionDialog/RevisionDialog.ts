/*
 * Lists the versions it is given beside a preview of the chosen one. The constructor builds
 * everything with the version buttons disabled; init() then clicks the newest row. A click runs
 * select(), which fetches the XML asynchronously, then showRevision(), which turns it into pages,
 * and showPage(). currentRev also marks which request is still wanted, so late answers for another
 * version are dropped. A restore through restoreFn and a copy use the raw XML, while preview,
 * comparison and the page patch use the parsed pages.
 */
import compareIcon from '@tabler/icons/outline/arrows-diff.svg?raw';
import fitIcon from '@tabler/icons/outline/maximize.svg?raw';
import zoomInIcon from '@tabler/icons/outline/zoom-in.svg?raw';
import zoomOutIcon from '@tabler/icons/outline/zoom-out.svg?raw';
import { qzResources } from '../../../core/util/qzResources';
import { makeTabStop } from '../../../core/util/tabStop';
import { createIconButton } from '../../../editor/dialogs/iconButton';
import { TextareaDialog } from '../../../editor/dialogs/TextareaDialog';
import type { PagePatch } from '../../../editor/diff/patchFormat';
import type { DiagramPage } from '../../../editor/pages';
import { createDialogButton, createDialogTitle } from '../../../editor/ui/dialogParts';
import { EditorUi } from '../../../editor/ui/EditorUi';
import type { RestoreRevision, Revision } from '../../files/CorvaneFile';
import { isPagePatch } from '../../sync/messages';
import { PagePreview } from './PagePreview';

const text = (key: string): string => qzResources.get(key);

/**
 * Anything can be thrown, so a missing error or an empty message leaves just the text, without the
 * colon.
 */
const withReason = (key: string, error: any): string => `${text(key)}${error?.message ? `: ${error.message}` : ''}`;

/**
 * toDateString() drops the time, so this compares calendar days in local time, not a span of 24
 * hours.
 */
const isToday = (date: Date): boolean => date.toDateString() === new Date().toDateString();

/** Lists the stored versions of a document, shows their pages, and brings them back as a whole or in part. */
export class RevisionDialog {
  readonly container = document.createElement('div');
  private readonly list = document.createElement('div');
  private readonly info = document.createElement('div');
  private readonly errorNode = document.createElement('div');
  private readonly pageSelect = document.createElement('select');
  /**
   * Shows a page of the selected version.
   */
  private readonly preview: PagePreview;
  /**
   * Shows the page of the open document that matches the one in the preview; hidden except while
   * the compare button is held.
   */
  private readonly comparison: PagePreview;
  /** The buttons that need a version on view. */
  private readonly buttons: HTMLButtonElement[];
  /**
   * Null if the editor has no openAsCopy; a double click on a row then opens nothing.
   */
  private readonly openButton: HTMLButtonElement | null;

  /**
   * Null before the first selection, after a failed load and after destroy(). In each case a
   * pending answer no longer counts as wanted.
   */
  private currentRev: Revision | null = null;
  private currentRow: HTMLElement | null = null;
  /**
   * Set together with the pages, and only once the XML has yielded at least one page. While
   * another version loads it still holds the old text, which is why the buttons are disabled then.
   */
  private currentXml = '';
  private pages: DiagramPage[] = [];
  /**
   * Holds what spin() returned, so that stopLoading() leaves a spinner alone that this dialog
   * didn't get to start.
   */
  private isLoading = false;

  constructor(
    private readonly editorUi: EditorUi,
    private readonly revisions: Revision[],
    private readonly restoreFn?: RestoreRevision | null,
  ) {
    const { container, list, info, errorNode, pageSelect } = this;
    container.className = 'geRevisionDialog';
    list.className = 'geRevisions';
    list.role = 'listbox';
    list.ariaLabel = text('revisionHistory');
    info.className = 'geRevisionInfo';
    errorNode.className = 'geRevisionError';
    errorNode.role = 'alert';
    pageSelect.ariaLabel = text('page');
    // The option values are page indexes as strings, hence the conversion.
    pageSelect.addEventListener('change', () => this.showPage(Number(pageSelect.value)));
    this.preview = new PagePreview(editorUi);
    this.comparison = new PagePreview(editorUi);
    this.comparison.container.hidden = true;

    // The click itself does nothing, because the comparison starts on press and ends on release.
    const compareButton = createIconButton(compareIcon, text('compareHint'), () => {});
    this.compareWhilePressed(compareButton);
    const tools = [
      compareButton,
      createIconButton(zoomOutIcon, text('zoomOut'), () => this.preview.zoomOut()),
      createIconButton(zoomInIcon, text('zoomIn'), () => this.preview.zoomIn()),
      createIconButton(fitIcon, text('fit'), () => this.preview.fit()),
    ];
    const mergeButton = createDialogButton(`${text('merge')}...`, () => this.showMergeDialog());
    const restoreButton = createDialogButton(text('restore'), () => this.restore());
    restoreButton.classList.add('gePrimaryBtn');
    // The type of the editor doesn't declare openAsCopy, so its presence is tested at run time.
    const { openAsCopy } = editorUi as { openAsCopy?: (data: string, title: string) => void };
    this.openButton = openAsCopy ? createDialogButton(text('openAsNew'), () => this.openAsNew()) : null;
    const closeButton = createDialogButton(text('close'), () => editorUi.hideDialog());

    const main = document.createElement('div');
    main.className = 'geRevisionView';
    const toolbar = document.createElement('div');
    toolbar.className = 'geRevisionTools';
    toolbar.append(info, pageSelect, ...tools);
    main.append(toolbar, this.preview.container, this.comparison.container, errorNode);
    const footer = document.createElement('div');
    footer.className = 'geDialogButtons';
    const further = this.openButton ? [this.openButton, mergeButton] : [mergeButton];
    footer.append(closeButton, ...further, restoreButton);
    container.append(createDialogTitle(text('revisionHistory')), list, main, footer);
    // The close button is left out on purpose of this list: it has to work while a version loads
    // or after it failed.
    this.buttons = [...tools, ...further, restoreButton];
    this.enable(false);
    this.createRows();
  }

  /** Call it once the dialog is shown. */
  init(): void {
    // Rows are in order from new to old, so the first match is the newest. Without rows both calls
    // are skipped.
    const first = this.list.querySelector<HTMLElement>('[role="option"]');
    first?.focus();
    first?.click();
  }

  /** Call it once the dialog is closed. */
  destroy(): void {
    // Has to be cleared, as getXml() may still answer after closing; isWanted() then fails and
    // neither callback touches the destroyed previews.
    this.currentRev = null;
    this.stopLoading();
    this.preview.destroy();
    this.comparison.destroy();
  }

  /** Nothing can be saved while the window's spinner is on show. */
  private stopLoading(): void {
    if (this.isLoading) this.editorUi.spinner.stop();
    this.isLoading = false;
  }

  /** The newest version comes first. */
  private createRows(): void {
    // The given array runs from old to new. toReversed() makes a copy, so the caller's order stays
    // as it is.
    const { list, revisions } = this;
    makeTabStop(list, 'button', false);
    for (const revision of revisions.toReversed()) {
      const date = new Date(revision.modifiedDate);
      // The negated comparison also catches NaN, which an unreadable date yields and which a plain
      // "less than 0" would let through.
      if (!(date.getTime() >= 0)) continue;
      const row = document.createElement('button');
      row.type = 'button';
      row.role = 'option';
      row.className = 'geRevision';
      const time = date.toLocaleTimeString(qzLanguage);
      const dateAndTime = `${date.toLocaleDateString(qzLanguage)} ${time}`;
      // Compared with the last element of the given array rather than with the first row: if the
      // newest version was skipped for its date, no other row is called current.
      if (revision === revisions.at(-1)) row.textContent = text('current');
      else row.textContent = isToday(date) ? time : dateAndTime;
      const { fileSize, lastModifyingUserName } = revision;
      const size = fileSize ? EditorUi.formatFileSize(Number(fileSize)) : null;
      // Size and user name may be missing; filtering keeps the tooltip free of double spaces.
      row.title = [dateAndTime, size, lastModifyingUserName].filter(Boolean).join(' ');
      row.addEventListener('click', () => this.select(revision, row, dateAndTime));
      // The two clicks of a double click come first, so the row is already selected here. While
      // its version is loading the button is disabled and nothing opens. Clearing the selection
      // removes text that the double click marked.
      row.addEventListener('dblclick', () => {
        if (!this.openButton?.disabled) this.openButton?.click();
        getSelection()?.removeAllRanges();
      });
      row.addEventListener('keydown', event => this.moveFocus(event, row));
      list.append(row);
    }
    // Covers an empty list as well as one where each version was skipped for its date.
    if (!list.childElementCount) list.textContent = text('noRevisions');
  }

  /**
   * Other keys give undefined and the ends of the list give null; both leave the event to the
   * browser. The click loads the version at once, so holding an arrow key starts a load for each
   * row passed, and isWanted() keeps only the last.
   */
  private moveFocus(event: KeyboardEvent, row: HTMLElement): void {
    const next = { ArrowDown: row.nextElementSibling, ArrowUp: row.previousElementSibling }[event.key];
    if (!next) return;
    event.preventDefault();
    (next as HTMLElement).focus();
    (next as HTMLElement).click();
  }

  /**
   * Reads the number of pages, so the pages must be set before this is called.
   */
  private enable(isEnabled: boolean): void {
    for (const button of this.buttons) button.disabled = !isEnabled;
    this.pageSelect.hidden = !isEnabled || this.pages.length < 2;
  }

  /**
   * Resets the view before the request, so nothing of the previous version can be restored or
   * merged while the new one loads.
   */
  private select(revision: Revision, row: HTMLElement, date: string): void {
    if (revision === this.currentRev) return;
    const { editorUi, preview, info, errorNode } = this;
    this.currentRow?.setAttribute('aria-selected', 'false');
    row.setAttribute('aria-selected', 'true');
    this.currentRev = revision;
    this.currentRow = row;
    this.pages = [];
    info.textContent = `${text('loading')}...`;
    errorNode.textContent = '';
    preview.clear();
    this.enable(false);
    // The dropped answer of an earlier request won't stop its spinner, so that has to happen
    // before a new one starts.
    this.stopLoading();
    this.isLoading = editorUi.spinner.spin(preview.container);

    // If A is clicked and then B before A has answered, currentRev is B, and the callbacks made
    // for A find that it isn't their revision.
    const isWanted = (): boolean => this.currentRev === revision;
    revision.getXml(
      xml => {
        if (!isWanted()) return;
        this.stopLoading();
        // An error in parsing or drawing skips enable(true), so the message stands beside disabled
        // buttons.
        try {
          this.showRevision(xml, date);
        } catch (error) {
          info.textContent = withReason('error', error);
        }
      },
      () => {
        if (!isWanted()) return;
        this.stopLoading();
        info.textContent = '';
        errorNode.textContent = text('errorLoadingFile');
        // The next click tries it again.
        this.currentRev = null;
      },
    );
  }

  /**
   * Throws before it changes any field if there are no pages. Unnamed pages are labelled from 1
   * but valued from 0: the second one reads "2" and has the value "1".
   */
  private showRevision(xml: string, date: string): void {
    const { editorUi, pageSelect } = this;
    const pages = editorUi.getPagesForXml(xml);
    if (!pages.length) throw new Error(text('notADiagramFile'));
    this.currentXml = xml;
    this.pages = pages;
    const names = pages.map((page, index) => new Option(page.getName() ?? String(index + 1), String(index)));
    pageSelect.replaceChildren(...names);
    this.info.textContent = date;
    // Starts on the page that is open in the editor. If this version lacks it, findIndex() gives
    // -1 and the maximum turns that into 0, the first page.
    const shown = pages.findIndex(page => page.getId() === editorUi.currentPage?.getId());
    this.showPage(Math.max(0, shown));
    // Comes last, so that a page that fails to draw leaves the buttons disabled.
    this.enable(true);
  }

  /**
   * Sets the select box, too, because showRevision() calls this without any choice by the user,
   * and compare() reads the index from there.
   */
  private showPage(index: number): void {
    this.pageSelect.value = String(index);
    this.errorNode.textContent = '';
    this.preview.show(this.pages, index);
    this.preview.fit();
  }

  // Comparing

  private compareWhilePressed(button: HTMLButtonElement): void {
    // What ends the running comparison; null while the button isn't held.
    let end: (() => void) | null = null;
    const start = (): void => {
      // A held key repeats keydown. Starting once matters, since a second compare() would remember
      // the word for "current" as the text to put back.
      end ??= this.compare();
    };
    const stop = (): void => {
      end?.();
      end = null;
    };
    button.addEventListener('pointerdown', start);
    button.addEventListener('keydown', ({ key }) => {
      if (key === ' ' || key === 'Enter') start();
    });
    // One press can end in several of these events, such as pointerup and then pointerleave. The
    // first clears the end function, and the others do nothing.
    for (const name of ['pointerup', 'pointerleave', 'pointercancel', 'keyup', 'blur']) {
      button.addEventListener(name, stop);
    }
  }

  /** Shows the page as it is now, until the returned function runs. */
  private compare(): () => void {
    const { editorUi, preview, comparison, info, errorNode } = this;
    // Kept for the returned function, which writes the date of the version back.
    const previousInfo = info.textContent;
    errorNode.textContent = '';
    // Pages are matched by their id, not by position, so a page that was moved since is still
    // found. One deleted since gives a message and an end function that does nothing.
    const shown = this.pages[Number(this.pageSelect.value)];
    const page = shown && editorUi.getPageById(shown.getId());
    if (!page) {
      errorNode.textContent = text('pageNotFound');
      return () => {};
    }
    info.textContent = text('current');
    preview.container.hidden = true;
    comparison.container.hidden = false;
    // Even after an error the function below is returned, so releasing the button brings the
    // preview back. The message stays until the next comparison, page or version clears it.
    try {
      comparison.show(editorUi.clonePages([page]), 0);
      comparison.follow(preview);
    } catch (error) {
      errorNode.textContent = withReason('pageNotFound', error);
    }
    return () => {
      info.textContent = previousInfo;
      comparison.container.hidden = true;
      preview.container.hidden = false;
      comparison.clear();
    };
  }

  // Bringing back

  private openAsNew(): void {
    const { editorUi, currentXml } = this;
    const title = editorUi.getCurrentFile()?.getTitle() ?? editorUi.defaultFilename;
    (editorUi as { openAsCopy?: (data: string, title: string) => void }).openAsCopy?.(currentXml, title);
  }

  /**
   * The order of the arguments gives the direction: from the pages open now to those of the
   * version, so applying the patch leads back to the version.
   */
  private getDifference(): PagePatch {
    const { editorUi } = this;
    return editorUi.diffPages(editorUi.pages, this.pages);
  }

  /**
   * With a restoreFn the whole XML is handed over and nothing here closes the dialog. Otherwise
   * the difference is computed after the user agreed, against the pages as they are then.
   */
  private restore(): void {
    const { editorUi, currentXml, restoreFn } = this;
    editorUi.confirm(text('areYouSure'), () => {
      if (restoreFn) {
        restoreFn(currentXml);
        return;
      }
      editorUi.tryAndHandle(() => {
        this.apply(this.getDifference());
        editorUi.hideDialog();
      });
    });
  }

  /**
   * The common end of restoring and merging. It does nothing if no file is open.
   */
  private apply(patch: PagePatch): void {
    this.editorUi.getCurrentFile()?.patch([patch], null, true, true);
  }

  /** Shows what differs as text, which the user can shorten to what shall come back. */
  private showMergeDialog(): void {
    const { editorUi } = this;
    // In a diagram that can't be edited the text is only for reading: the button says "close", and
    // merge() just hides the dialog.
    const isEnabled = editorUi.editor.graph.isEnabled();
    const merge = (json: string): void => {
      if (!json.trim() || !isEnabled) {
        editorUi.hideDialog();
        return;
      }
      // Text that is no JSON or no page patch throws before the user is asked to confirm.
      editorUi.tryAndHandle(() => {
        const patch = JSON.parse(json);
        if (!isPagePatch(patch)) throw new Error(text('notADifference'));
        editorUi.confirm(text('areYouSure'), () => {
          // The answer may come after the outer call has returned, so errors in applying the patch
          // need a handler of their own.
          editorUi.tryAndHandle(() => {
            this.apply(patch);
            // Two dialogs are stacked here: the first call closes the one with the text, the
            // second the list of versions below it.
            editorUi.hideDialog();
            editorUi.hideDialog();
          });
        });
      });
    };
    const difference = JSON.stringify(this.getDifference(), null, 2);
    const label = text(isEnabled ? 'merge' : 'close');
    const dialog = TextareaDialog.create(editorUi, {
      title: `${text('merge')}:`,
      text: difference,
      apply: merge,
      keepOpen: true,
      noWrap: true,
      applyLabel: label,
    });
    editorUi.openDialog(dialog.container, { width: 620, height: 460 });
    dialog.init();
  }
}

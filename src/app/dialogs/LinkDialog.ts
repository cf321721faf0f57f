/*
 * Builds a form that asks for a link and hands the answer to a callback. Radio buttons choose
 * between a typed address and a page of the document, and a button for each reachable storage
 * fills in the address. Picked documents are kept in static fields, because a picker's answer
 * comes in through a static method that has to find the latest dialog. A new dialog resets them,
 * and typing an address drops them. The container must be in the page before init is called.
 */
import { qzResources } from '../../core/util/qzResources';
import type { ApplyLink } from '../../editor/dialogs/LinkDialog';
import { Graph } from '../../editor/graph';
import { toReadableAddress } from '../../editor/graph/links/readableAddress';
import { addDialogRow, createDialogButton, createDialogTitle, placeCancel } from '../../editor/ui/dialogParts';
import type { App } from '../App/App';
import { storageServices } from '../storage/services';
import { createIcon } from './elements';
import { getDocumentLink, linkPickers, type PickedDocument, type PickerAnswer } from './linkPickers';
import { createLinkChoice, createPageSelect, MISSING_PAGE } from './pageChoice';
import { acceptDrops } from './pictureSources';

/** In which window links of a cell open; left to the editor, those to other sites open in a new one. */
const targets = { linkOpensAutomatically: '', linkOpensNewWindow: '_blank', linkOpensHere: '_self' };

/** Asks for a link: an address, a page of the document, or a document of a storage. An empty one removes it. */
export class LinkDialog {
  /** The documents that were picked last; null when the user has picked none. */
  static selectedDocs: PickedDocument[] | null = null;
  /** The dialog for which documents are being picked. */
  private static current: LinkDialog | null = null;

  readonly container = document.createElement('form');
  readonly linkInput = document.createElement('input');
  readonly pageSelect: HTMLSelectElement;
  readonly urlRadio: HTMLInputElement;
  readonly pageRadio: HTMLInputElement;
  readonly mainBtn: HTMLButtonElement;

  constructor(
    private readonly editorUi: App,
    initialValue: string | null,
    btnLabel: string,
    fn: ApplyLink,
    showNewWindowOption = false,
    linkTarget: string | null = null,
  ) {
    LinkDialog.selectedDocs = null;
    LinkDialog.current = this;
    const { container, linkInput } = this;
    container.className = 'geLinkDialog';
    // The field is of type url, so the browser would otherwise refuse to submit a text such as
    // "example", and also a relative address.
    container.noValidate = true;
    container.append(createDialogTitle(qzResources.get(initialValue ? 'editLink' : 'insertLink')));
    const isPage = Graph.isPageLink(initialValue);
    linkInput.type = 'url';
    linkInput.placeholder = 'https://';
    linkInput.ariaLabel = qzResources.get('webAddress');
    // A page link is shown by the page list, not as raw text in the address field.
    linkInput.value = isPage ? '' : (initialValue ?? '');
    // Setting the value from a script fires no input event, so documents survive when a picker
    // fills the field and are dropped when the user types.
    linkInput.addEventListener('input', () => (LinkDialog.selectedDocs = null));
    this.pageSelect = createPageSelect(editorUi, initialValue);
    const choice = createLinkChoice(container, linkInput, this.pageSelect);
    this.urlRadio = choice.url;
    this.pageRadio = choice.page;
    // An empty list has an empty value, which would count as removing the link.
    this.pageRadio.disabled = this.pageSelect.disabled = !this.pageSelect.options.length;
    (isPage ? this.pageRadio : this.urlRadio).checked = true;

    // Without the option this select stays empty and out of the page. Its value is then an empty
    // string, which reaches the callback as null.
    const target = document.createElement('select');
    if (showNewWindowOption) {
      for (const [key, value] of Object.entries(targets)) target.add(new Option(qzResources.get(key), value));
      target.value = linkTarget ?? '';
      target.ariaLabel = qzResources.get('linkOpens');
      addDialogRow(container, qzResources.get('linkOpens')).append(target);
    }
    const hint = document.createElement('p');
    hint.className = 'geDialogHint';
    hint.textContent = qzResources.get('emptyLinkHint');

    // The work is done on submit, so that Enter in the address field and a click on the button
    // take the same path.
    this.mainBtn = createDialogButton(btnLabel, () => {});
    this.mainBtn.type = 'submit';
    this.mainBtn.classList.add('gePrimaryBtn');
    const cancel = createDialogButton(qzResources.get('cancel'), () => editorUi.hideDialog(true));
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    buttons.append(this.createPickers(), ...placeCancel(cancel, this.mainBtn));
    if (initialValue) container.append(hint);
    container.append(buttons);
    container.addEventListener('submit', event => {
      event.preventDefault();
      // Closed before the callback runs; the other way round, a dialog opened by the callback
      // could be the one that gets closed.
      editorUi.hideDialog();
      const { value } = this.pageRadio.checked ? this.pageSelect : linkInput;
      // A link to a page that is gone stays: the page may come back.
      const link = value === MISSING_PAGE ? initialValue! : value;
      // Documents go along with an address but not with a page. The automatic target has the value
      // '' and is passed as null, while "_blank" is passed as it is.
      fn(link, this.urlRadio.checked ? LinkDialog.selectedDocs : null, target.value || null);
    });
  }

  /** Call it once the dialog is shown. */
  init(): void {
    if (this.pageRadio.checked) this.pageSelect.focus();
    else {
      this.linkInput.focus();
      this.linkInput.select();
    }
    // The parent element exists only once the dialog has been opened, which is why this can't be
    // done in the constructor.
    acceptDrops(this.editorUi, this.container.parentElement!, (_event, data) => {
      // A list of several links comes one to a line, and the first is taken: "one\r\ntwo" gives
      // "one". A drop without links gives an empty string and is ignored.
      const [link] = data.getData('text/uri-list').split(/\r?\n/);
      if (!link) return;
      this.linkInput.value = toReadableAddress(link);
      this.urlRadio.checked = true;
      // Submits the form, so a dropped link is applied at once without a further click.
      this.mainBtn.click();
    });
  }

  /** Takes what was chosen in the drive. */
  static filePicked({ action, docs }: PickerAnswer): void {
    const input = LinkDialog.current?.linkInput;
    // An answer other than a pick with at least one document clears the selection but leaves the
    // text of the field as it was.
    LinkDialog.selectedDocs = action === 'picked' && docs?.length ? docs : null;
    if (input && LinkDialog.selectedDocs) input.value = getDocumentLink(LinkDialog.selectedDocs[0]);
    input?.focus();
  }

  /** A button for each storage that this window can reach. */
  private createPickers(): HTMLElement {
    const { editorUi, linkInput } = this;
    const row = document.createElement('div');
    row.className = 'geLinkPickers';
    for (const { mode, logo } of storageServices) {
      const pick = linkPickers[mode];
      // A storage gets no button if it has no picker or if its service is not available in this
      // window.
      if (!pick || !editorUi.getServiceForName(mode)) continue;
      const use = (link: string): void => {
        linkInput.value = link;
        linkInput.focus();
      };
      // A picker can answer in two ways: with a plain link through use, or with documents through
      // filePicked, which also keeps them for the callback.
      const button = createDialogButton('', () =>
        editorUi.tryAndHandle(() => pick(editorUi, use, answer => LinkDialog.filePicked(answer))),
      );
      // The button holds just an icon, so its name has to come from here.
      button.title = button.ariaLabel = editorUi.getTitleForService(mode);
      button.append(createIcon(logo));
      row.append(button);
    }
    return row;
  }
}

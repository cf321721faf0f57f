/*
 * Shows a dialog that turns its fields and checkboxes into one long address, kept in a read-only
 * field to be copied. The constructor builds the rows and then listens for edits; an edit runs
 * `update`, which writes what `getAddress` makes of the inputs and the current file. The inputs
 * themselves are the only state, so the address is built anew from them instead of being patched.
 */
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { addDialogRow, createDialogButton, createDialogTitle } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { writeTexts } from '../../editor/ui/writeTexts';
import { MODE_DROPBOX, MODE_GOOGLE } from '../files/modes';

/** What readers can do with the diagram, with the keys of the labels. */
const switches = { pan: 'gadgetPan', zoom: 'zoomButtons', fit: 'embedFit', resize: 'gadgetResize' };

/** How the gadget finds documents of storages that it can read itself. */
const storageTypes: Record<string, number> = { [MODE_GOOGLE]: 1, [MODE_DROPBOX]: 2 };

/**
 * Entities come first and percent signs second, so whoever decodes the parameter once still holds
 * text with entities: "a&b" goes out as "a%26amp%3Bb".
 */
const encode = (text: string): string => encodeURIComponent(qzUtils.htmlEntities(text));

/** Builds the address of a gadget that shows the diagram in a page of a site. */
export class GoogleSitesDialog {
  readonly container = document.createElement('div');
  private readonly gadget = document.createElement('input');
  private readonly fields: Record<'diagram' | 'height' | 'border' | 'top', HTMLInputElement>;
  private readonly checks: Record<keyof typeof switches | 'embed' | 'edit' | 'editInNewWindow', HTMLInputElement>;

  /** `address` is where everybody can read the diagram. */
  constructor(
    private readonly editorUi: EditorUi,
    address: string | null,
  ) {
    const { container, gadget } = this;
    container.append(createDialogTitle(qzResources.get('googleSites')));
    const addField = (label: string, value: string): HTMLInputElement => {
      const input = document.createElement('input');
      input.value = value;
      input.ariaLabel = qzResources.get(label);
      addDialogRow(container, qzResources.get(label)).append(input);
      return input;
    };
    const { height } = editorUi.editor.graph.getGraphBounds();
    this.fields = {
      diagram: addField('publicAddress', address ?? ''),
      height: addField('height', String(Math.ceil(height))),
      border: addField('border', '0'),
      top: addField('gadgetTop', '0'),
    };
    const options = addDialogRow(container, qzResources.get('options'));
    // Boxes start checked unless told otherwise, so the choices for readers begin switched on and
    // the two for editing switched off.
    const add = (key: string, isChecked = true): HTMLInputElement =>
      editorUi.addCheckbox(options, qzResources.get(key), isChecked);
    this.checks = {
      embed: add('publicDiagramUrl'),
      ...(Object.fromEntries(Object.entries(switches).map(([name, key]) => [name, add(key)])) as Record<
        keyof typeof switches,
        HTMLInputElement
      >),
      edit: add('gadgetEdit', false),
      editInNewWindow: add('embedEdit', false),
    };
    gadget.readOnly = true;
    gadget.ariaLabel = qzResources.get('gadgetAddress');
    addDialogRow(container, qzResources.get('gadgetAddress')).append(gadget);
    // Input events bubble, so one listener serves text fields and checkboxes alike. Setting the
    // value of `gadget` from code fires no such event, so `update` doesn't set itself off again.
    container.addEventListener('input', () => this.update());

    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    // The dialog closes only after the clipboard has taken the text. If that fails, this code
    // leaves it open and hands the error on.
    const copy = createDialogButton(qzResources.get('copy'), () => {
      writeTexts({ 'text/plain': gadget.value }).then(
        () => editorUi.hideDialog(),
        error => editorUi.handleError(error),
      );
    });
    copy.classList.add('gePrimaryBtn');
    buttons.append(
      createDialogButton(qzResources.get('close'), () => editorUi.hideDialog()),
      copy,
    );
    container.append(buttons);
    // Has to come after `fields` and `checks` are set, because `getAddress` reads both.
    this.update();
  }

  /** Call it once the dialog is shown. */
  init(): void {
    this.gadget.select();
  }

  update(): void {
    this.gadget.value = this.getAddress();
  }

  private getAddress(): string {
    const { checks, editorUi, fields } = this;
    const [diagram, height, border] = [fields.diagram, fields.height, fields.border].map(input => input.value.trim());
    // An empty field or text without a leading number counts as 0, while "12px" counts as 12.
    const top = Number.parseInt(fields.top.value, 10) || 0;
    const file = editorUi.getCurrentFile();
    const title = file?.getTitle() || editorUi.defaultFilename;
    const named = title ? `&title=${encodeURIComponent(title)}` : '';
    if (checks.embed.checked && diagram) {
      const flags = Object.keys(switches).map(
        name => `&${name}=${checks[name as keyof typeof switches].checked ? 1 : 0}`,
      );
      const edit = checks.edit.checked ? `&edit=${encode(location.href)}` : '';
      // An empty or "0" border, an empty height and a graph without math give falsy parts, which
      // the filter drops. Editing in a new window wins over `edit`, so at most one `edit`
      // parameter is written.
      return [
        `${GADGET_URL}/gadget.xml?type=4&diagram=${encode(diagram)}${named}`,
        border && border !== '0' && `&border=${encodeURIComponent(border)}`,
        height && `&height=${encodeURIComponent(height)}`,
        ...flags,
        `&x0=${top}&y0=0`,
        editorUi.editor.graph.mathEnabled && '&math=1',
        checks.editInNewWindow.checked ? '&edit=_blank' : edit,
      ]
        .filter(Boolean)
        .join('');
    }
    // Without a file, or with one from another storage, the result is empty, even if an address
    // was typed.
    const type = storageTypes[file?.getMode() ?? ''];
    if (!type) return '';
    // A typed address wins over the stored file and goes with type 3. Otherwise the hash is used
    // without its first character, with the number of its storage.
    const source = diagram ? `${encode(diagram)}&type=3` : `${file?.getHash().slice(1)}&type=${type}`;
    // The top space is added to the height here: 300 and 20 give "&height=320". An empty height
    // leaves the parameter out.
    const total = height && `&height=${(Number.parseInt(height, 10) || 0) + top}`;
    return `${GADGET_URL}/gadget.xml?embed=0&diagram=${source}${named}${total}`;
  }
}

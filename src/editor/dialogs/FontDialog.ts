/*
 * Builds a form that offers up to three kinds of font, each with a radio button and a name field,
 * and hands the chosen name and address to a callback. The shared state is `kind`: the constructor
 * derives it from the current address, and focusing a field changes it. Submitting reads the
 * fields of that kind, checks them, closes the dialog and only then calls back. A failed check
 * marks the field and leaves the dialog open.
 */
import { qzResources } from '../../core/util/qzResources';
import { addDialogRow, createDialogButton, createDialogTitle, placeCancel, showValidity } from '../ui/dialogParts';
import { Editor } from '../ui/Editor';
import type { EditorUi } from '../ui/EditorUi';

/** A font of the system, one of the web-font service, or one with an address of its own. */
type FontKind = 's' | 'g' | 'w';

const kindLabels: Record<FontKind, string> = { s: 'systemFont', g: 'googleFont', w: 'webFont' };

const isWebAddress = (text: string): boolean => /(?:https?|ftp):\/\/\S/.test(text);

/** The name of a font that isn't in the list, and where it comes from. */
export class FontDialog {
  readonly container = document.createElement('form');
  private kind: FontKind;

  constructor(
    private readonly editorUi: EditorUi,
    curFontname: string | null,
    curUrl: string | null,
    private readonly fn: (name: string, url: string | null) => void,
  ) {
    const isGoogle = !!curUrl?.startsWith(Editor.GOOGLE_FONTS);
    // Only '0' turns the service off; a missing parameter leaves it on.
    const isGoogleAllowed = urlParams.isGoogleFontsEnabled !== '0';
    // Without the service, one of its addresses counts as an ordinary web font, or as a system
    // font if web fonts are off too. This must be settled before addKind() runs, which reads it to
    // check a radio button and fill in the name.
    this.kind = isGoogle && isGoogleAllowed ? 'g' : curUrl && Editor.enableWebFonts ? 'w' : 's';
    this.container.className = 'geFontDialog';
    // Turns off the browser's own checks on submit; validateFn() decides instead and marks the
    // field.
    this.container.noValidate = true;
    this.container.append(createDialogTitle(qzResources.get('font')));
    this.addKind('s', curFontname);
    if (isGoogleAllowed) this.addKind('g', curFontname);
    if (Editor.enableWebFonts) {
      this.addKind('w', curFontname);
      // The field belongs to kind 'w', so focusing it also chooses the web font.
      const url = this.createInput('dlg_fontUrl', 'w', this.kind === 'w' ? curUrl : null);
      url.placeholder = 'https://';
      url.ariaLabel = qzResources.get('url');
      addDialogRow(this.container, qzResources.get('fontAddress')).append(url);
    }
    // The click itself does nothing. As a submit button it raises the form's submit event, as
    // Enter in a field does, so both go through accept().
    const ok = createDialogButton(qzResources.get('ok'), () => {});
    ok.type = 'submit';
    ok.classList.add('gePrimaryBtn');
    const cancel = createDialogButton(qzResources.get('cancel'), () => editorUi.hideDialog(true));
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    buttons.append(...placeCancel(cancel, ok));
    this.container.append(buttons);
    this.container.addEventListener('submit', event => {
      event.preventDefault();
      this.accept();
    });
  }

  /** Call it once the dialog is shown. */
  init(): void {
    // The field exists, because the constructor picks 'g' or 'w' only under the conditions that
    // also add their rows.
    this.find(`dlg_fontName_${this.kind}`)!.select();
  }

  private find(className: string): HTMLInputElement | null {
    return this.container.querySelector(`.${className}`);
  }

  private createInput(className: string, kind: FontKind, value: string | null): HTMLInputElement {
    const input = document.createElement('input');
    input.type = 'text';
    input.className = className;
    input.value = value ?? '';
    input.spellcheck = false;
    input.addEventListener('focus', () => this.choose(kind));
    // Typing takes away the mark that a failed validateFn() has left.
    input.addEventListener('input', () => showValidity(input, true));
    return input;
  }

  private addKind(kind: FontKind, name: string | null): void {
    const row = document.createElement('div');
    row.className = 'geLinkChoice';
    const label = document.createElement('label');
    const radio = document.createElement('input');
    radio.type = 'radio';
    radio.name = 'fontKind';
    radio.value = kind;
    radio.checked = kind === this.kind;
    label.append(radio, qzResources.get(kindLabels[kind]));
    const input = this.createInput(`dlg_fontName_${kind}`, kind, kind === this.kind ? name : null);
    input.ariaLabel = qzResources.get(kindLabels[kind]);
    // The radio button doesn't set `kind` itself: focusing the name field does, through choose().
    radio.addEventListener('change', () => input.focus());
    row.append(label, input);
    this.container.append(row);
  }

  private choose(kind: FontKind): void {
    this.kind = kind;
    // Setting this from code fires no change event, so focus and change can't call each other in a
    // loop.
    this.container.querySelector<HTMLInputElement>(`input[value="${kind}"][type="radio"]`)!.checked = true;
  }

  /** Whether the font can be used; marks the field that is at fault. */
  validateFn(fontName: string | null | undefined, fontUrl: string | null | undefined, type: FontKind): boolean {
    const mark = (input: HTMLInputElement): false => {
      showValidity(input, false);
      return false;
    };
    // Null for a kind that isn't offered, which skips the check of the name.
    const nameInput = this.find(`dlg_fontName_${type}`);
    // In a style, a ";" would begin another value.
    if (nameInput && (!fontName || fontName.includes(';'))) return mark(nameInput);
    const urlInput = type === 'w' ? this.find('dlg_fontUrl') : null;
    return urlInput && !isWebAddress(fontUrl ?? '') ? mark(urlInput) : true;
  }

  private accept(): void {
    const { kind } = this;
    const name = this.find(`dlg_fontName_${kind}`)!.value;
    const url = this.find('dlg_fontUrl')?.value ?? null;
    if (!this.validateFn(name, url, kind)) return;
    this.editorUi.hideDialog();
    // 'Open Sans' becomes 'Open%20Sans' and then 'Open+Sans'.
    const addresses = { s: null, g: Editor.GOOGLE_FONTS + encodeURIComponent(name).replaceAll('%20', '+'), w: url };
    this.fn(name, addresses[kind]);
  }
}

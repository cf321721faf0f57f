import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { askForText } from '../../editor/ui/askForText';
import { addDialogRow, createDialogButtons, createDialogTitle } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { linkPlaces } from '../dialogs/linkPlaces';
import { MODE_BROWSER, MODE_DEVICE, MODE_GOOGLE } from '../files/modes';

/** What can be switched on, with the keys of the labels. */
const switches = {
  fit: 'embedFit',
  allPages: 'allPages',
  layers: 'layers',
  tags: 'tags',
  shadow: 'shadow',
  retina: 'embedRetina',
  lightbox: 'embedLightbox',
  edit: 'allowEditing',
};
export type EmbedSwitch = keyof typeof switches;
const switchNames = Object.keys(switches) as EmbedSwitch[];

/** How a diagram is shown elsewhere. */
export interface EmbedOptions extends Record<EmbedSwitch, boolean> {
  /** What the larger view offers to edit: "_blank" for a copy, an address, or nothing. */
  editLink: string;
  /** Where the diagram is read from; without it, the text holds a copy. */
  publicUrl: string | null;
  /** The zoom as the user typed it, for example "100%". */
  initialZoom: string;
  zoomEnabled: boolean;
  /** Where links open: "auto", "blank" or "self". */
  linkTarget: string;
  /** What marks links under the pointer; "none" for nothing. */
  linkColor: string;
}

export interface EmbedDialogSettings {
  /** Offers to name the diagram's address instead of copying it. */
  asksForSource?: boolean;
  /** Lets the user say how links look and where they open. */
  asksForLinks?: boolean;
  /** What can't be switched on here. */
  impossible?: EmbedSwitch[];
  /** Other words than the usual ones. */
  labels?: Partial<Record<EmbedSwitch, string | null>>;
  helpLink?: string | null;
  /** The key of the button's label. */
  button?: string;
  apply: (options: EmbedOptions) => void;
}

/** The place for editing that stands for a copy of the diagram. */
const COPY = '_blank';

const DEFAULT_COLOR = '#0000ff';

/** Asks how a diagram is to be shown in another page. */
export class EmbedOptionsDialog {
  readonly container = document.createElement('div');
  private readonly inputs = {} as Record<EmbedSwitch, HTMLInputElement | undefined>;
  private readonly target = document.createElement('select');
  private linkColor = DEFAULT_COLOR;
  private source: HTMLSelectElement | null = null;
  /** What is edited: the value is that of `editLink`. */
  private editPlace: HTMLSelectElement | null = null;
  private zoom: HTMLInputElement | null = null;
  private zoomEnabled: HTMLInputElement | null = null;

  constructor(
    private readonly ui: EditorUi,
    title: string,
    private readonly publicUrl: string | null,
    offered: EmbedSwitch[],
    settings: EmbedDialogSettings,
  ) {
    const { asksForSource = false, asksForLinks = true, button = 'create', apply } = settings;
    const { container } = this;
    container.append(createDialogTitle(title));
    if (asksForSource) this.addSource();
    if (asksForLinks) this.addLinks();
    if (asksForSource) this.addZoom();
    const row = addDialogRow(container, qzResources.get('options'));
    const impossible = new Set(settings.impossible);
    if ((ui.pages?.length ?? 0) <= 1) impossible.add('allPages');
    for (const key of switchNames) {
      if (!offered.includes(key)) continue;
      const isPossible = !impossible.has(key);
      const isOn = key === 'shadow' ? isPossible && ui.editor.graph.shadowVisible : key !== 'retina' && isPossible;
      this.inputs[key] = ui.addCheckbox(
        row,
        settings.labels?.[key] ?? qzResources.get(switches[key]),
        isOn,
        !isPossible,
      );
    }
    const { edit, layers, lightbox } = this.inputs;
    // Pictures only know copies.
    if (edit && asksForLinks) {
      this.editPlace = this.createEditPlace();
      edit.parentElement!.after(this.editPlace);
    }
    // Only the larger view offers to edit, and to choose layers of a picture.
    row.addEventListener('change', () => {
      const isPlain = lightbox?.checked === false;
      if (edit) edit.disabled = isPlain;
      if (layers && !asksForLinks) layers.disabled = isPlain || impossible.has('layers');
      if (this.editPlace) this.editPlace.disabled = edit!.disabled || !edit!.checked;
    });
    const buttons = createDialogButtons(ui, qzResources.get(button), () => apply(this.getOptions()));
    if (settings.helpLink && !ui.isOffline()) buttons.prepend(ui.createHelpIcon(settings.helpLink));
    container.append(buttons);
  }

  /** Call it once the dialog is shown. */
  init(): void {
    this.container.querySelector<HTMLElement>('select, input')?.focus();
  }

  /** Lets others edit a copy, or whatever an address leads to, such as the document itself. */
  private createEditPlace(): HTMLSelectElement {
    const { ui } = this;
    const file = ui.getCurrentFile();
    const isShared = ![null, MODE_DEVICE, MODE_BROWSER].includes(file?.getMode() ?? null);
    const place = document.createElement('select');
    place.className = 'geEditPlace';
    place.ariaLabel = qzResources.get('allowEditing');
    place.add(new Option(qzResources.get('embedEditCopy'), COPY));
    const other = new Option(`${qzResources.get('embedEditAddress')}...`, isShared ? location.href : '');
    place.add(other);
    const takeCopy = (): void => {
      place.selectedIndex = 0;
    };
    const apply = (address: string): void => {
      other.value = other.title = address.trim();
      if (!other.value) takeCopy();
    };
    place.addEventListener('change', () => {
      if (!other.selected) return;
      askForText(ui, { hint: qzResources.get('webAddress'), value: other.value, apply, cancel: takeCopy });
    });
    return place;
  }

  private addSource(): void {
    const { publicUrl } = this;
    this.source = document.createElement('select');
    this.source.add(new Option(qzResources.get('includeCopyOfMyDiagram'), ''));
    const published = new Option(qzResources.get('publicDiagramUrl'), publicUrl ?? '');
    published.disabled = !publicUrl;
    this.source.add(published);
    const row = addDialogRow(this.container, qzResources.get('diagram'));
    row.append(this.source);
    const file = this.ui.getCurrentFile();
    if (publicUrl || file?.getMode() !== MODE_GOOGLE) return;
    // There, the user can make the document public.
    const share = document.createElement('button');
    share.type = 'button';
    share.className = 'geLink';
    share.textContent = qzResources.get('share');
    share.addEventListener('click', () => {
      this.ui.hideDialog();
      file.share();
    });
    row.append(share);
  }

  private addLinks(): void {
    for (const [value, key] of Object.entries(linkPlaces)) this.target.add(new Option(qzResources.get(key), value));
    const color = document.createElement('button');
    color.type = 'button';
    color.className = 'geColorBtn';
    color.title = color.ariaLabel = qzResources.get('borderColor');
    const show = (value: string): void => {
      this.linkColor = value;
      color.classList.toggle('geNoColor', value === qzConstants.NONE);
      color.style.setProperty('--color', value);
    };
    color.addEventListener('click', () => this.ui.pickColor(this.linkColor, show));
    show(DEFAULT_COLOR);
    addDialogRow(this.container, qzResources.get('links')).append(this.target, color);
  }

  private addZoom(): void {
    const row = addDialogRow(this.container, qzResources.get('zoom'));
    this.zoom = document.createElement('input');
    this.zoom.value = '100%';
    this.zoom.size = 6;
    this.zoom.ariaLabel = qzResources.get('zoom');
    row.append(this.zoom);
    this.zoomEnabled = this.ui.addCheckbox(row, qzResources.get('zoomButtons'), true, false, true);
  }

  private getOptions(): EmbedOptions {
    const isOn = (key: EmbedSwitch): boolean => !!this.inputs[key]?.checked && !this.inputs[key].disabled;
    return {
      editLink: isOn('edit') ? (this.editPlace?.value ?? COPY) : '',
      ...(Object.fromEntries(switchNames.map(key => [key, isOn(key)])) as Record<EmbedSwitch, boolean>),
      publicUrl: this.source?.value || null,
      initialZoom: this.zoom?.value ?? '',
      zoomEnabled: !!this.zoomEnabled?.checked,
      linkTarget: this.target.value,
      linkColor: this.linkColor,
    };
  }
}

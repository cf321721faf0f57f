import { qzResources } from '../../core/util/qzResources';
import { addDialogRow, createDialogButtons, createDialogTitle } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { MODE_GOOGLE } from '../files/modes';
import { addLinkSection, COPY, createEditPlace, type LinkSection } from './dialogSections';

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
  /** The label of the button. */
  button?: string;
  apply: (options: EmbedOptions) => void;
}

/** Asks how a diagram is to be shown in another page. */
export class EmbedOptionsDialog {
  readonly container = document.createElement('div');
  private readonly inputs = {} as Record<EmbedSwitch, HTMLInputElement | undefined>;
  private readonly links: LinkSection | null;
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
    const { asksForSource = false, asksForLinks = true, button = qzResources.get('create'), apply } = settings;
    const { container } = this;
    container.append(createDialogTitle(title));
    if (asksForSource) this.addSource();
    this.links = asksForLinks ? addLinkSection(ui, container) : null;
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
      this.editPlace = createEditPlace(ui);
      edit.parentElement!.after(this.editPlace);
    }
    // Only the larger view offers to edit, and to choose layers of a picture.
    row.addEventListener('change', () => {
      const isPlain = lightbox?.checked === false;
      if (edit) edit.disabled = isPlain;
      if (layers && !asksForLinks) layers.disabled = isPlain || impossible.has('layers');
      if (this.editPlace) this.editPlace.disabled = edit!.disabled || !edit!.checked;
    });
    const buttons = createDialogButtons(ui, button, () => apply(this.getOptions()));
    if (settings.helpLink && !ui.isOffline()) buttons.prepend(ui.createHelpIcon(settings.helpLink));
    container.append(buttons);
  }

  /** Call it once the dialog is shown. */
  init(): void {
    this.container.querySelector<HTMLElement>('select, input')?.focus();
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
      linkTarget: this.links?.getTarget() ?? 'auto',
      linkColor: this.links?.getColor() ?? '',
    };
  }
}

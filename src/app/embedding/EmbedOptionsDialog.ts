import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { addDialogRow, createDialogButtons, createDialogTitle } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** What can be switched on, with the keys of the labels. */
const switches = {
  fit: 'embedFit',
  allPages: 'allPages',
  layers: 'layers',
  tags: 'tags',
  shadow: 'shadow',
  retina: 'embedRetina',
  lightbox: 'embedLightbox',
  edit: 'embedEdit',
};
export type EmbedSwitch = keyof typeof switches;
const switchNames = Object.keys(switches) as EmbedSwitch[];

/** How a diagram is shown elsewhere. */
export interface EmbedOptions extends Record<EmbedSwitch, boolean> {
  /** Where the diagram is read from; without it, the text holds a copy. */
  publicUrl: string | null;
  /** As typed, for example "100%". */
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
  /** The key of the button's label. */
  button?: string;
  apply: (options: EmbedOptions) => void;
}

const linkTargets = { auto: 'automatic', blank: 'openInNewWindow', self: 'openInThisWindow' };
const DEFAULT_COLOR = '#0000ff';

/** Asks how a diagram is to be shown in another page. */
export class EmbedOptionsDialog {
  readonly container = document.createElement('div');
  private readonly inputs = {} as Record<EmbedSwitch, HTMLInputElement | undefined>;
  private readonly target = document.createElement('select');
  private linkColor = DEFAULT_COLOR;
  private source: HTMLSelectElement | null = null;
  private zoom: HTMLInputElement | null = null;
  private zoomEnabled: HTMLInputElement | null = null;

  constructor(
    private readonly ui: EditorUi,
    title: string,
    private readonly publicUrl: string | null,
    offered: EmbedSwitch[],
    { asksForSource = false, asksForLinks = true, button = 'create', apply }: EmbedDialogSettings,
  ) {
    const { container } = this;
    container.append(createDialogTitle(title));
    if (asksForSource) this.addSource();
    if (asksForLinks) this.addLinks();
    if (asksForSource) this.addZoom();
    const row = addDialogRow(container, qzResources.get('options'));
    const hasPages = (ui.pages?.length ?? 0) > 1;
    for (const key of switchNames) {
      if (!offered.includes(key)) continue;
      const isPossible = key !== 'allPages' || hasPages;
      const isOn = key === 'shadow' ? ui.editor.graph.shadowVisible : key !== 'retina' && isPossible;
      this.inputs[key] = ui.addCheckbox(row, qzResources.get(switches[key]), isOn, !isPossible);
    }
    // Only the larger view offers to edit a copy.
    this.inputs.lightbox?.addEventListener('change', () => {
      if (this.inputs.edit) this.inputs.edit.disabled = !this.inputs.lightbox!.checked;
    });
    container.append(createDialogButtons(ui, qzResources.get(button), () => apply(this.getOptions())));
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
    addDialogRow(this.container, qzResources.get('diagram')).append(this.source);
  }

  private addLinks(): void {
    for (const [value, key] of Object.entries(linkTargets)) this.target.add(new Option(qzResources.get(key), value));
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
      ...(Object.fromEntries(switchNames.map(key => [key, isOn(key)])) as Record<EmbedSwitch, boolean>),
      publicUrl: this.source?.value || null,
      initialZoom: this.zoom?.value ?? '',
      zoomEnabled: !!this.zoomEnabled?.checked,
      linkTarget: this.target.value,
      linkColor: this.linkColor,
    };
  }
}

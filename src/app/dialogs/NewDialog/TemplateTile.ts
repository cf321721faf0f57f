/*
 * Builds one tile of the template grid: a button with a label and, where there is one, a picture,
 * followed by a second button for the preview. Addresses from the entry go through one resolver,
 * which picks between the proxy, the unchanged address and the templates folder. The diagram is
 * loaded on demand and then kept, so a picture drawn from it and a later use of the tile can share
 * one result.
 */
import zoom from '@tabler/icons/outline/zoom-in.svg?raw';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { createIconButton } from '../../../editor/dialogs/iconButton';
import { Editor } from '../../../editor/ui/Editor';
import type { App } from '../../App/App';
import { getTemplateTitle, type TemplateEntry } from './templateIndex';

/**
 * Any language but Russian gets the English templates.
 */
const withLanguage = (address: string): string => address.replaceAll('{lang}', qzLanguage === 'ru' ? 'ru' : 'en');

/** Where a template or its picture is. */
function resolveTemplate(app: App, address: string): string {
  if (/^https?:\/\//.test(address)) return app.editor.getProxiedUrl(address);
  // With an English program, "{lang}/a.xml" becomes TEMPLATE_PATH followed by "/en/a.xml", while a
  // file or data address stays as it is.
  return /^(file:\/\/|data:)/.test(address) ? address : `${TEMPLATE_PATH}/${withLanguage(address)}`;
}

/** The model of a diagram's first page; null for one that can't be read. */
export function readFirstPage(xml: string): Element | null {
  const document = qzUtils.parseXml(xml).documentElement;
  // A qzfile without pages gives undefined here, which ends as null below. A root that is neither
  // qzfile nor diagram is taken for the model itself.
  const page = document.nodeName === 'qzfile' ? document.getElementsByTagName('diagram')[0] : document;
  return page?.nodeName === 'diagram' ? Editor.parseDiagramNode(page) : (page ?? null);
}

/** One template in the grid. */
export class TemplateTile {
  readonly element = document.createElement('div');
  readonly button = document.createElement('button');
  private readonly previewButton: HTMLElement | null;
  /** What it asks for is still on its way. */
  loading = false;
  private xml: string | null = null;

  constructor(
    private readonly app: App,
    readonly entry: TemplateEntry,
    size: number,
    preview: (event: MouseEvent) => void,
    /** The diagram, if it needn't be fetched. */
    private readonly ownXml: string | null = null,
  ) {
    const title = getTemplateTitle(entry);
    this.element.className = 'geTemplate';
    this.element.style.setProperty('--size', `${size}px`);
    this.button.type = 'button';
    this.button.title = title;
    // noImg wins over both addresses, and imgUrl over preview.
    const picture = entry.noImg ? null : (entry.imgUrl ?? entry.preview);
    if (picture) this.addPicture(resolveTemplate(app, picture));
    else if (this.address.startsWith('file://')) this.drawPicture(size);
    const label = document.createElement('span');
    label.textContent = title;
    this.button.append(label);
    this.element.append(this.button);
    const isBlank = ownXml === app.emptyDiagramXml;
    this.previewButton = isBlank ? null : createIconButton(zoom, qzResources.get('preview'), preview);
    if (this.previewButton) {
      this.previewButton.ariaLabel = `${this.previewButton.title}: ${title}`;
      this.element.append(this.previewButton);
    }
    this.setSelected(false);
  }

  private addPicture(address: string): void {
    const image = document.createElement('img');
    image.loading = 'lazy';
    image.alt = '';
    image.src = address;
    // Goes before the label, even when a drawn picture arrives long after the label was added.
    this.button.prepend(image);
  }

  /** The user's own templates come without pictures. */
  private async drawPicture(size: number): Promise<void> {
    // A failed load is logged and gives undefined, so the steps below fall through and the tile
    // keeps just its label.
    const xml = await this.loadXmlData().catch(console.warn);
    const page = xml && readFirstPage(xml);
    const picture = page && this.app.createPreview(page, size, size);
    if (picture) this.addPicture(Editor.createSvgDataUri(qzUtils.getXml(picture)));
  }

  /** Tab leads to the selected template only, and to its preview. */
  setSelected(isSelected: boolean): void {
    this.button.ariaPressed = String(isSelected);
    for (const button of [this.button, this.previewButton]) if (button) button.tabIndex = isSelected ? 0 : -1;
  }

  get address(): string {
    return resolveTemplate(this.app, this.entry.url);
  }

  /** Gives the diagram; fails when it can't be had now. */
  async loadXmlData(): Promise<string> {
    this.xml ??= this.ownXml;
    // A failure leaves the field null, so the next call tries again.
    this.xml ??= await new Promise<string>((resolve, reject) => {
      this.app.loadTemplate(this.address, resolve, reject);
    });
    return this.xml;
  }
}

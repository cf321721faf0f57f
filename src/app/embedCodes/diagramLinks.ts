import { extend, feature } from '../../core/compose';
import { qzConstants } from '../../core/util/qzConstants';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { EditorUi } from '../../editor/ui/EditorUi';
import { offerText } from '../dialogs/offerText';
import { createHtml } from './createHtml';
import { createEmbedImage, createEmbedSvg, createEmbedSvgImage, type PictureOptions } from './createPictures';
import { addEditSection, addLinkSection, type EditSection, type LinkSection } from './dialogSections';

export type UseImageOptions = (
  fit: boolean,
  shadow: boolean,
  retina: boolean,
  lightbox: boolean,
  editLink: string,
  layers: boolean,
) => void;

type UseHtmlOptions = (
  publicUrl: string | null,
  zoomEnabled: boolean,
  initialZoom: string,
  linkTarget: string,
  linkColor: string,
  fit: boolean,
  allPages: boolean,
  layers: boolean,
  tags: boolean,
  lightbox: boolean,
  editLink: string | null,
) => void;

export interface ImageDialogWords {
  title?: string | null;
  imageLabel?: string | null;
  /** Without it, the picture can't have a shadow. */
  shadowEnabled: boolean;
  helpLink?: string | null;
}

/** Where the editor lies. A site that is only the editor needs no path. */
function getEditorAddress(): string {
  const folder = location.pathname.replace(/\/index\.html$/, '/');
  return location.origin + (folder === '/' ? '' : folder);
}

type UseAddress = (publicUrl: string | null) => void;

/** Links and pictures that lead back to the diagram, for plug-ins and for the dialogs that write them for users. */
const diagramLinks = feature<EditorUi>()({
  /** Asks the storage of the file for the address at which everybody can read it. */
  getPublicUrl(file: (object & { getPublicUrl?(fn: UseAddress): void }) | null, fn: UseAddress): void {
    if (file?.getPublicUrl) file.getPublicUrl(fn);
    else fn(null);
  },

  /** Shows a text that users take with them. */
  showTextDialog(title: string, text: string): void {
    offerText(this, title, text);
  },

  /** Adds to `params` how the diagram is shown by whoever follows a link; each is a name and a value. */
  createUrlParameters(
    linkTarget: string,
    linkColor: string | null,
    lightbox: boolean,
    editLink: string | null,
    layers: boolean,
    params?: string[] | null,
  ): string[] {
    const parameters = params ?? [];
    if (!lightbox) return parameters;
    parameters.push('lightbox=1');
    if (linkTarget !== 'auto') parameters.push(`target=${linkTarget}`);
    if (linkColor && linkColor !== qzConstants.NONE) parameters.push(`highlight=${linkColor.replace(/^#/, '')}`);
    if (editLink) parameters.push(`edit=${encodeURIComponent(editLink)}`);
    if (layers) parameters.push('layers=1');
    if (this.editor.graph.foldingEnabled) parameters.push('nav=1');
    return parameters;
  },

  /**
   * A link that opens the diagram: from the public address `url`, from its storage unless `ignoreFile` is on, or out of
   * the link itself. With `useOpenParameter`, that stands in the query instead of the hash.
   */
  createLink(
    linkTarget: string,
    linkColor: string | null,
    allPages: boolean,
    lightbox: boolean,
    editLink: string | null,
    layers: boolean,
    url?: string | null,
    ignoreFile = false,
    params?: string[] | null,
    useOpenParameter = false,
    _currentPage?: boolean,
  ): string {
    const parameters = this.createUrlParameters(linkTarget, linkColor, lightbox, editLink, layers, params);
    const file = this.getCurrentFile();
    const stored: string = url || ignoreFile ? '' : (file?.getHash() ?? '');
    const getCopy = (): string =>
      allPages
        ? this.getFileText({ form: 'xml', ignoreSelection: true, compact: true, uncompressed: false })
        : Graph.compress(qzUtils.getXml(this.editor.getGraphXml()));
    const content = url ? `U${encodeURIComponent(url)}` : stored || `R${encodeURIComponent(getCopy())}`;
    const title = stored ? null : file?.getTitle();
    if (title && title !== this.defaultFilename) parameters.push(`title=${encodeURIComponent(title)}`);
    if (useOpenParameter) parameters.push(`open=${content}`);
    const query = parameters.length ? `?${parameters.join('&')}` : '';
    return `${getEditorAddress()}${query}${useOpenParameter ? '' : `#${content}`}`;
  },

  /** Asks how a picture in another page shows the diagram. `imageLabel` names the choice of twice as many pixels. */
  showEmbedImageDialog(
    fn: UseImageOptions,
    title?: string | null,
    imageLabel?: string | null,
    shadowEnabled?: boolean | null,
    helpLink?: string | null,
  ): void {
    shadowEnabled ??= true;
    import('./index').then(
      codes => codes.askForImageOptions(this, fn, { title, imageLabel, shadowEnabled, helpLink }),
      error => this.handleError(error),
    );
  },

  /** Gives `callback` an element that shows the diagram in another page, and the script that it needs there. */
  createHtml(
    publicUrl: string | null,
    zoomEnabled: boolean,
    initialZoom: string,
    linkTarget: string,
    linkColor: string | null,
    fit: boolean,
    allPages: boolean,
    layers: boolean,
    tags: boolean,
    lightbox: boolean,
    editLink: string | null,
    callback: (html: string, scriptTag: string) => void,
  ): void {
    const view = { zoomEnabled, initialZoom, fit, allPages, layers, tags, lightbox };
    const { element, script } = createHtml(this, { ...view, publicUrl, linkTarget, linkColor, editLink });
    callback(element, script);
  },

  /** Asks for what `createHtml` takes, which `callback` gets in the same order. */
  showHtmlDialog(btnLabel: string, helpLink: string | null, publicUrl: string | null, callback: UseHtmlOptions): void {
    import('./index').then(
      codes =>
        codes.askForHtmlOptions(this, btnLabel, helpLink, publicUrl, options => {
          const { zoomEnabled, initialZoom, linkTarget, linkColor, fit, allPages, layers, tags, lightbox } = options;
          const source = options.publicUrl;
          const editLink = options.editLink || null;
          // biome-ignore format: the order is the point
          callback(source, zoomEnabled, initialZoom, linkTarget, linkColor, fit, allPages, layers, tags, lightbox, editLink);
        }),
      error => this.handleError(error),
    );
  },

  addLinkSection(div: HTMLElement, showFrameOption = false): LinkSection {
    return addLinkSection(this, div, showFrameOption);
  },

  addEditButton(div: HTMLElement, lightbox?: HTMLInputElement | null): EditSection {
    return addEditSection(this, div, lightbox);
  },

  /** Gives `callback` the diagram as SVG: an image element with `image`, or else a part of the page. */
  createEmbedSvg(
    fit: boolean,
    shadow: boolean,
    image: boolean,
    lightbox: boolean,
    edit: unknown,
    layers: boolean,
    callback: (text: string) => void,
  ): void {
    const options: PictureOptions = { fit, shadow, retina: false, lightbox, edit: !!edit, layers };
    this.tryAndHandle(() => (image ? createEmbedSvgImage : createEmbedSvg)(this, options, callback));
  },

  /** Gives `fn` an image element that carries the diagram. */
  createEmbedImage(
    fit: boolean,
    shadow: boolean,
    retina: boolean,
    lightbox: boolean,
    edit: unknown,
    layers: boolean,
    fn: (text: string) => void,
    err: (error: unknown) => void,
  ): void {
    const options: PictureOptions = { fit, shadow, retina, lightbox, edit: !!edit, layers };
    this.tryAndHandle(() => createEmbedImage(this, options, fn, err), err);
  },
});

type DiagramLinks = typeof diagramLinks;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends DiagramLinks {}
  namespace EditorUi {
    /** Whoever makes a page with a diagram may let its readers edit that. */
    let enableHtmlEditOption: boolean;
  }
}
extend(EditorUi, diagramLinks);
EditorUi.enableHtmlEditOption = true;

/** Texts that show the open diagram elsewhere. They load when one is first asked for. */
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import { offerText } from '../dialogs/offerText';
import { runExport } from '../export/exportTask';
import { type ViewerHtml, writeHtml, writeHtmlPage } from './createHtml';
import { createEmbedImage, createEmbedSvg } from './createPictures';
import type { ImageDialogWords, UseImageOptions } from './diagramLinks';
import {
  type EmbedDialogSettings,
  type EmbedOptions,
  EmbedOptionsDialog,
  type EmbedSwitch,
} from './EmbedOptionsDialog';
import { GoogleSitesDialog } from './GoogleSitesDialog';

function askForOptions(
  ui: EditorUi,
  title: string,
  publicUrl: string | null,
  offered: EmbedSwitch[],
  settings: EmbedDialogSettings,
): void {
  // `publicUrl` may be null where no address is known or needed. init comes after openDialog
  // because it expects a dialog that is already shown.
  const dialog = new EmbedOptionsDialog(ui, title, publicUrl, offered, settings);
  ui.openDialog(dialog.container, { width: 400 });
  dialog.init();
}

/** Shows the text in a page of its own, as it will look elsewhere. */
function previewPage(ui: EditorUi, content: string): void {
  // window.open gives null when the browser blocks the new window, which is told to the user
  // instead of failing on the next step.
  const opened = window.open();
  if (!opened) {
    ui.handleError({ message: qzResources.get('errorUpdatingPreview') });
    return;
  }
  // The title is plain text and must be escaped here, whereas `content` is markup and goes in as
  // it is.
  const title = qzUtils.htmlEntities(qzResources.get('preview'));
  const head = `<title>${title}</title><meta charset="utf-8"><meta name="viewport" content="width=device-width">`;
  opened.document.write(`<!DOCTYPE html><html><head>${head}</head><body>${content}</body></html>`);
  // Without close, the browser would go on waiting for more of the page and show it as still
  // loading.
  opened.document.close();
}

/** A page that carries its viewer is read where there may be no editor. */
const getViewerSwitches = (): EmbedSwitch[] => [
  ...(['fit', 'allPages', 'layers', 'tags', 'lightbox'] as const),
  ...(globalThis.CORVANE_VIEWER_URL && EditorUi.enableHtmlEditOption ? (['edit'] as const) : []),
];

/** Saves a web page that shows the diagram. */
export function exportHtml(ui: EditorUi): void {
  // The dialog opens only once the address has been looked up, because its choice of source
  // depends on it. `save` then runs with the answers, and runExport hands the finished page to
  // saveData.
  ui.getPublicUrl(ui.getCurrentFile(), publicUrl => {
    const save = (options: EmbedOptions): void => {
      // The name depends on whether all pages are taken, and serves both the page and the file:
      // "plan" is saved as "plan.kestle.html".
      const name = ui.getBaseFilename(options.allPages);
      runExport(
        ui,
        () => writeHtmlPage(ui, name, options),
        page => ui.saveData(`${name}.kestle.html`, 'html', page, 'text/html'),
      );
    };
    const settings = { asksForSource: true, button: qzResources.get('export'), apply: save };
    askForOptions(ui, qzResources.get('exportTo', ['HTML']), publicUrl, getViewerSwitches(), settings);
  });
}

/** The question about web pages for plug-ins, which do something else with the answers. */
export function askForHtmlOptions(
  ui: EditorUi,
  button: string,
  helpLink: string | null,
  publicUrl: string | null,
  apply: (options: EmbedOptions) => void,
): void {
  // The caller brings the address and gets the bare options back, so nothing is looked up, written
  // or saved here.
  const settings = { asksForSource: true, button, helpLink, apply };
  askForOptions(ui, qzResources.get('embedHtml'), publicUrl, getViewerSwitches(), settings);
}

export function embedHtml(ui: EditorUi): void {
  ui.getPublicUrl(ui.getCurrentFile(), publicUrl => {
    // The offered text starts with the marker line, but the preview gets just the element and its
    // script, as a page would hold them.
    const show = ({ element, script }: ViewerHtml): void => {
      // The first line tells the desktop that the text is a diagram.
      const text = `<!--${Editor.appName} diagram-->\n${element}\n${script}\n`;
      offerText(ui, qzResources.get('embedHtml'), text, () => previewPage(ui, element + script));
    };
    const apply = (options: EmbedOptions): void => {
      runExport(ui, () => writeHtml(ui, options), show);
    };
    askForOptions(ui, qzResources.get('embedHtml'), publicUrl, getViewerSwitches(), { asksForSource: true, apply });
  });
}

/** A picture that always shows what is stored. */
export function embedLiveImage(ui: EditorUi): void {
  // There is nothing to ask, so no options dialog appears. The address is escaped for the
  // attribute: "a?b&c" becomes "a?b&amp;c". Without an address the user gets an error, since the
  // picture could show nothing.
  ui.getPublicUrl(ui.getCurrentFile(), publicUrl => {
    if (publicUrl) offerText(ui, qzResources.get('liveImage'), `<img src="${qzUtils.htmlEntities(publicUrl)}"/>`);
    else ui.handleError({ message: qzResources.get('invalidPublicUrl') });
  });
}

export function embedLink(ui: EditorUi): void {
  const offered: EmbedSwitch[] = ['allPages', 'lightbox', 'edit', 'layers', 'tags'];
  // The address is looked up after the user has confirmed, unlike in embedHtml, so the dialog is
  // given null for it. When the spinner doesn't start, nothing happens.
  const apply = (options: EmbedOptions): void => {
    if (!ui.spinner.spin(document.body, qzResources.get('loading'))) return;
    ui.getPublicUrl(ui.getCurrentFile(), publicUrl => {
      ui.spinner.stop();
      const { linkTarget, linkColor, allPages, lightbox, editLink, layers, tags } = options;
      // These parameters are already encoded: %7B%7D is "{}". Tags are passed on only together
      // with the lightbox, so tags without it leave just "border=0".
      const params = ['border=0', ...(lightbox && tags ? ['tags=%7B%7D'] : [])];
      const link = ui.createLink(linkTarget, linkColor, allPages, lightbox, editLink, layers, publicUrl, false, params);
      offerText(ui, qzResources.get('notion'), link);
    });
  };
  askForOptions(ui, qzResources.get('notion'), null, offered, { apply });
}

/**
 * An implementation has to end in one of the two callbacks, because embedPicture stops its spinner
 * there and nowhere else.
 */
type CreatePicture = (
  ui: EditorUi,
  options: EmbedOptions,
  callback: (text: string) => void,
  error: (cause: unknown) => void,
) => void;

/**
 * The children of the root are the layers, so a diagram with a single one can't offer them. Each
 * call builds a new `impossible` array, which askForImageOptions relies on when it adds to it.
 */
const getPictureSettings = (ui: EditorUi): Omit<EmbedDialogSettings, 'apply'> => ({
  asksForLinks: false,
  impossible: ui.editor.graph.model.getChildCount(ui.editor.graph.model.root) > 1 ? [] : ['layers'],
});

/**
 * `title` is a resource key, not a text; it names both the options dialog and the dialog with the
 * result.
 */
function embedPicture(ui: EditorUi, title: string, offered: EmbedSwitch[], create: CreatePicture): void {
  const apply = (options: EmbedOptions): void => {
    if (!ui.spinner.spin(document.body, qzResources.get('exporting'))) return;
    const show = (text: string): void => {
      ui.spinner.stop();
      offerText(ui, qzResources.get(title), text, () => previewPage(ui, text));
    };
    const fail = (cause: unknown): void => {
      ui.spinner.stop();
      ui.handleError(cause);
    };
    // `fail` is passed twice: `create` can report an error later through its callback, or throw at
    // once. Either way the spinner stops before the error is shown.
    ui.tryAndHandle(() => create(ui, options, show, fail), fail);
  };
  askForOptions(ui, qzResources.get(title), null, offered, { ...getPictureSettings(ui), apply });
}

const imageSwitches: EmbedSwitch[] = ['fit', 'shadow', 'retina', 'lightbox', 'edit', 'layers'];

export const embedImage = (ui: EditorUi): void => embedPicture(ui, 'embedPicture', imageSwitches, createEmbedImage);

/** The same question for plug-ins, which do something else with the answers. */
export function askForImageOptions(ui: EditorUi, use: UseImageOptions, words: ImageDialogWords): void {
  const { title, imageLabel, shadowEnabled, helpLink } = words;
  const settings = getPictureSettings(ui);
  // With one layer and no shadow allowed, the list becomes "layers", "shadow". The array belongs
  // to this call alone, so embedImage isn't affected.
  if (!shadowEnabled) settings.impossible!.push('shadow');
  askForOptions(ui, title ?? qzResources.get('embedPicture'), null, imageSwitches, {
    ...settings,
    labels: { retina: imageLabel },
    helpLink,
    button: qzResources.get('embed'),
    // Plug-ins receive the answers by position, so this order must stay as it is.
    apply: ({ fit, shadow, retina, lightbox, editLink, layers }) =>
      use(fit, shadow, retina, lightbox, editLink, layers),
  });
}

/**
 * "retina" isn't offered, as a vector picture has no pixels to double.
 */
export const embedSvg = (ui: EditorUi): void =>
  embedPicture(ui, 'embedSvg', ['fit', 'shadow', 'lightbox', 'edit', 'layers'], createEmbedSvg);

export function embedGadget(ui: EditorUi): void {
  // The address may be null; the dialog opens all the same and then shows an empty address field.
  ui.getPublicUrl(ui.getCurrentFile(), publicUrl => {
    const dialog = new GoogleSitesDialog(ui, publicUrl);
    ui.openDialog(dialog.container, { width: 440 });
    dialog.init();
  });
}

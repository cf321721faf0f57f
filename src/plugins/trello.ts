import type { App } from '../app/App';
import type { CorvaneFile } from '../app/files/CorvaneFile';
import type { EventHandler } from '../core/util/qzEventSource';

const getParameter = (name: string): string | null =>
  urlParams[name] == null ? null : decodeURIComponent(urlParams[name]);

/** The diagram in the form that the name of its file asks for. */
function getDataFor(ui: App, name: string): string {
  const isOfKind = (extension: string): boolean => name.toLowerCase().endsWith(extension);
  const form =
    !name.includes('.') || isOfKind('.xml') ? 'xml' : isOfKind('.svg') ? 'svg' : isOfKind('.html') ? 'html' : null;
  return ui.getFileText({ form });
}

/** Opens the diagram that the address of the page names, or makes it. */
function open(ui: App): void {
  const [name, card, template] = ['filename', 'card', 'template'].map(getParameter);
  if (name && card) {
    const create = (data: string): void =>
      void ui.createDocument(name, { data, mode: 'trello', replace: true, folderId: card });
    const createFromPage = (): void => create(getDataFor(ui, name));
    if (template) {
      const use = (file: CorvaneFile): void => create(file.getData());
      ui.trello.getFile(card + ui.trello.SEPARATOR + template, use, createFromPage);
    } else {
      createFromPage();
    }
  } else if (location.hash.startsWith('#T')) {
    ui.loadFile(ui.getDiagramId(), true);
  }
  ui.addEmbedButtons();
}

/** The editor for the diagrams on Trello's cards. */
Kestle.loadPlugin(ui => {
  const exit = ui.actions.get('exit');
  if (!exit) return;

  const leave = (): void => (window.opener ?? window.parent).postMessage(JSON.stringify({ event: 'exit' }), '*');
  exit.funct = () => {
    ui.applyTypedText();
    // A diagram that the page around the editor has sent is stored by that page only.
    const isOfHost = ui.getCurrentFile()?.getMode() === 'embed';
    if (isOfHost && ui.editor.modified) ui.confirmDiscarding(leave);
    else ui.whenDiscardable(leave);
  };
  ui.showSplash = () => exit.funct();

  const start: EventHandler = () => {
    if (!ui.trello) return;
    ui.removeListener(start);
    open(ui);
  };
  if (ui.trello) open(ui);
  else ui.addListener('clientLoaded', start);
});

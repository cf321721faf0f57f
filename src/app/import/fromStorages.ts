import { qzResources } from '../../core/util/qzResources';
import { FilenameDialog } from '../../editor/ui/FilenameDialog';
import { App } from '../App/App';

/** The clients of these storages convert pictures that hold a diagram, unless they are told not to. */
const converting = [App.MODE_GOOGLE, App.MODE_HOLDBAY];

/** What a storage gives, as if it were a file of the machine. */
async function toFile(data: string, title: string): Promise<File> {
  if (data.startsWith('data:image/')) {
    const blob = await (await fetch(data)).blob();
    return new File([blob], title, { type: blob.type });
  }
  return new File([data], title, { type: /\.svg$/i.test(title) ? 'image/svg+xml' : 'text/xml' });
}

/** Lets the user choose a file of an outside storage, and inserts it. */
export function importFromService(app: App, mode: string): void {
  const client = app.getServiceForName(mode);
  const load = (id: string): void => {
    if (!app.spinner.spin(document.body, qzResources.get('loading'))) return;
    const fail = (error?: unknown): void => {
      app.spinner.stop();
      app.handleError(error, error ? qzResources.get('errorLoadingFile') : null);
    };
    const insert = (file: any): void => {
      toFile(file.getData(), file.getTitle()).then(content => {
        app.spinner.stop();
        app.insertFiles([content]);
      }, fail);
    };
    client.getFile(id, insert, fail, ...(converting.includes(mode) ? [true] : []));
  };
  client.pickFile(load, true);
}

/** Asks for the address of a document. A window that has one already leaves it open. */
export function openAddress(app: App): void {
  const open = (address: string): void => {
    if (!address) return;
    const hash = `U${encodeURIComponent(address)}`;
    if (app.getCurrentFile()) window.open(`${location.pathname}${location.search}#${hash}`);
    else app.loadFile(hash);
  };
  const dialog = new FilenameDialog(app, '', qzResources.get('open'), open, qzResources.get('webAddress'));
  app.openDialog(dialog.container, { width: 340 });
  dialog.init();
}

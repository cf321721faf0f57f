import '../app/start/startParameters';
import '../editor/settings';
import '../app/start/endpoints';
import '../app/import';
import { loadTexts } from '../app/start/texts';
import { serveImports } from '../desktop/window/importing';
import { HeadlessEditorUi } from '../editor/ui/HeadlessEditorUi';

declare global {
  /** The diagram of the last file that was chosen in the page. */
  var importResXML: string | undefined;
}

// Names of pages and layers are missed at most.
const ready = loadTexts().catch(error => console.error(error));

/** Without a name the package is read as a drawing. */
async function doImport(file: Blob, name = ''): Promise<string> {
  await ready;
  return new Promise((resolve, reject) => new HeadlessEditorUi().importVisio(file, resolve, reject, name));
}

if (qzIsElectron) serveImports(doImport);

const fileUpload = document.getElementById('fileUpload') as HTMLInputElement;
fileUpload.addEventListener('change', async () => {
  const file = fileUpload.files?.[0];
  if (!file) return;
  const done = document.createElement('div');
  done.id = 'doneDiv';
  try {
    globalThis.importResXML = await doImport(file, file.name);
    done.textContent = 'success';
  } catch (error) {
    console.error(error);
    done.textContent = 'error';
  }
  document.body.append(done);
});

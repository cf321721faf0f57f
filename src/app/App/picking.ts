import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { LocalFile } from '../files/LocalFile';
import { LocalLibrary } from '../files/LocalLibrary';
import { StorageFile } from '../files/StorageFile';
import { App } from './App';
import { readAsDataUri } from './templates';

const isText = (file: File): boolean => !/^image\/(?!svg)|^application\/pdf/.test(file.type);

/** Lets the user choose a file of the machine. */
function chooseFile(accept: string): Promise<File> {
  return new Promise(resolve => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = accept;
    input.addEventListener('change', () => {
      if (input.files?.[0]) resolve(input.files[0]);
    });
    input.click();
  });
}

const picking = feature<App>()({
  /** "Open". */
  async pickFile(mode?: string | null): Promise<void> {
    const client = mode && this.getServiceForName(mode);
    if (client) {
      client.pickFile();
      return;
    }
    const file = await chooseFile('.kestle,.xml,.svg,.html,.png,.pdf');
    const data = isText(file) ? await file.text() : await readAsDataUri(file);
    const text = this.extractDiagram(data);
    const open = (): void => void this.fileLoaded(new LocalFile(this, text, file.name));
    if (this.getCurrentFile()?.isModified()) this.confirmDiscarding(open);
    else open();
  },

  async pickLibrary(_mode?: string | null): Promise<void> {
    const file = await chooseFile('.xml');
    try {
      this.loadLibrary(new LocalLibrary(this, await file.text(), file.name));
    } catch (error) {
      this.handleError(error, qzResources.get('errorLoadingFile'));
    }
  },

  loadBrowserFile(title: string, success?: (() => void) | null): void {
    const fail = (error?: unknown): void =>
      this.handleError(error ?? { message: qzResources.get('fileNotFound') }, qzResources.get('errorLoadingFile'), () =>
        this.restoreHash(),
      );
    StorageFile.getFileContent(
      this,
      title,
      (data: string | null) => {
        if (data === null) fail();
        else if (this.fileLoaded(new StorageFile(this, data, title))) success?.();
      },
      fail,
    );
  },
});

type Picking = typeof picking;
declare module './App' {
  interface App extends Picking {}
}
extend(App, picking);

import { extend, feature, wrap } from '../../core/compose';
import { LocalFile } from '../files/LocalFile';
import { App } from './App';

const copies = feature<App>()({
  /** Opens a diagram as an untitled document, in a window of its own or here where there can be none. */
  openAsCopy(data: string, title: string): void {
    const openHere = (): void => void this.fileLoaded(new LocalFile(this, data, title, true));
    this.openInOwnWindow(data, title, true, () => {
      if (this.getCurrentFile()?.isModified()) this.confirmDiscarding(openHere);
      else openHere();
    });
  },
});

type Copies = typeof copies;
declare module './App' {
  interface App extends Copies {}
}
extend(App, copies);

wrap(
  App.prototype,
  'open',
  previous =>
    function () {
      this.editor.editAsNew = (data, title) => this.openAsCopy(data, title ?? this.defaultFilename);
      previous.call(this);
    },
);

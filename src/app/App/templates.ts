import { extend, feature } from '../../core/compose';
import { Editor } from '../../editor/ui/Editor';
import { App } from './App';

const templates = feature<App>()({
  /** Fetches an address and gives the diagram text that it holds. */
  async loadTemplate(
    url: string,
    onload: (text: string) => void,
    onerror: (error: unknown) => void,
    templateFilename?: string | null,
    _asLibrary = false,
  ): Promise<void> {
    const name = templateFilename ?? url;
    try {
      const response = await fetch(url);
      if (!response.ok) throw new Error(`${url}: ${response.status}`);
      if (!/\.png($|\?)/i.test(name)) {
        onload(await response.text());
        return;
      }
      const picture = await readAsDataUri(await response.blob());
      onload(Editor.extractGraphModelFromPng(picture) ?? '');
    } catch (error) {
      onerror(error);
    }
  },
});

export function readAsDataUri(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

type Templates = typeof templates;
declare module './App' {
  interface App extends Templates {}
}
extend(App, templates);

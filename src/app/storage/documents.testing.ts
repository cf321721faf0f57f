import { expect } from 'vitest';
import type { App } from '../App';
import type { CorvaneFile } from '../files/CorvaneFile';

/** A document with one shape, "a". */
export const createXml = (label: string): string =>
  `<qzfile><diagram id="p" name="Page-1"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>` +
  `<qzCell id="a" value="${label}" vertex="1" parent="1"><qzGeometry width="80" height="40" as="geometry"/></qzCell>` +
  '</root></qzGraphModel></diagram></qzfile>';

/** Changes the label of its shape. */
export function relabel(app: App, label: string): void {
  const { model } = app.editor.graph;
  model.setValue(model.getCell('a')!, label);
}

/** Waits for an operation that answers callbacks. */
export const run = <T>(start: (success: (result: T) => void, error: (cause: any) => void) => void): Promise<T> =>
  new Promise(start);

/** Reads a file and shows it. */
export const openFile = <F extends CorvaneFile>(app: App, client: any, id: string): Promise<F> =>
  run((success, error) => {
    const show = (file: F): void => {
      app.fileLoaded(file);
      success(file);
    };
    client.getFile(id, show, error);
  });

export const saveFile = (file: CorvaneFile, overwrite = false, message?: string): Promise<unknown> =>
  run((success, error) => file.save(true, success, error, false, overwrite, message));

/** The button in the topmost dialog that has it. */
export const findButton = (label: string): HTMLButtonElement | undefined =>
  [...document.querySelectorAll<HTMLButtonElement>('.geDialog button')].findLast(
    ({ textContent }) => textContent === label,
  );

/** Clicks a button of a dialog as soon as it shows. */
export async function click(label: string): Promise<void> {
  await expect.poll(() => findButton(label)).toBeDefined();
  findButton(label)!.click();
}

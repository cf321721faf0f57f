import type { AppPage } from './AppPage';

/** The system clipboard, reached through a window of the program. */

/** A page without focus may not touch the clipboard, and the focus may be in another program by now. */
async function withFocus<T>(page: AppPage, task: () => Promise<T>): Promise<T> {
  const focus = (enabled: boolean) => page.session.send('Emulation.setFocusEmulationEnabled', { enabled });
  await focus(true);
  try {
    return await task();
  } finally {
    await focus(false);
  }
}

export const readText = (page: AppPage): Promise<string> =>
  withFocus(page, () => page.run(() => navigator.clipboard.readText()));

export const writeText = (page: AppPage, text: string): Promise<void> =>
  withFocus(page, () => page.run(content => navigator.clipboard.writeText(content), text));

export interface ClipboardImage {
  dataUrl: string;
  w: number;
  h: number;
}

/** Puts the picture on the clipboard both as an image and as HTML, for programs that take either. */
export const writeImage = (page: AppPage, image: ClipboardImage): Promise<void> =>
  withFocus(page, () =>
    page.run(async ({ dataUrl, w, h }) => {
      const element = document.createElement('img');
      element.src = dataUrl;
      element.setAttribute('width', String(w));
      element.setAttribute('height', String(h));
      const picture = await (await fetch(dataUrl)).blob();
      const html = new Blob([element.outerHTML], { type: 'text/html' });
      await navigator.clipboard.write([new ClipboardItem({ [picture.type]: picture, 'text/html': html })]);
    }, image),
  );

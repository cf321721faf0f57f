import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../ui/EditorUi/EditorUi';
import { beginLongWork, goOn, goOnWith, painted } from '../ui/LongWork';
import type { DiagramPage } from './DiagramPage';
import { estimatePage, MANY_CELLS } from './estimatePage';

/** Null stands for a diagram that isn't divided into pages. */
type AnyPage = DiagramPage | null;

export function isReadable(ui: EditorUi, page: AnyPage): boolean {
  try {
    if (page) ui.updatePageRoot(page);
    return true;
  } catch {
    return false;
  }
}

/** The pages whose content can be read. Where there are none, the error of the first one is thrown. */
export function getReadablePages<T extends AnyPage>(ui: EditorUi, pages: T[]): T[] {
  const readable = pages.filter(page => isReadable(ui, page));
  if (!readable.length && pages[0]) ui.updatePageRoot(pages[0]);
  return readable;
}

/** Reads pages as the running work. Who needs them later finds them there, or learns what is wrong. */
async function readPages(ui: EditorUi, pages: DiagramPage[]): Promise<void> {
  await painted();
  for (const [i, page] of pages.entries()) {
    await goOn(i, pages.length);
    isReadable(ui, page);
  }
}

/**
 * Continues once the user knows which pages are missing in what leaves the program. With very many cells that nobody has
 * seen yet, it takes long to find that out.
 */
export function tellMissingPages(ui: EditorUi, pages: AnyPage[], use: () => void): void {
  const tell = (): void => {
    const readable = getReadablePages(ui, pages);
    const missing = pages.filter(page => !readable.includes(page)).map(page => page!.getName());
    if (missing.length) ui.alert(qzResources.get('unreadPages', [missing.join(', ')]), () => ui.tryAndHandle(use));
    else use();
  };
  const unread = pages.filter((page): page is DiagramPage & AnyPage => page?.root === null);
  const count = unread.reduce((sum, page) => sum + estimatePage(page), 0);
  if (count < MANY_CELLS || !ui.spinner.spin(document.body, qzResources.get('loading'))) {
    tell();
    return;
  }
  beginLongWork(ui.spinner);
  goOnWith(ui, readPages(ui, unread), tell);
}

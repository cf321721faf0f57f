import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../ui/EditorUi/EditorUi';
import type { DiagramPage } from './DiagramPage';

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

/** Continues once the user knows which pages are missing in what leaves the program. */
export function tellMissingPages(ui: EditorUi, pages: AnyPage[], use: () => void): void {
  const readable = getReadablePages(ui, pages);
  const missing = pages.filter(page => !readable.includes(page)).map(page => page!.getName());
  if (missing.length) ui.alert(qzResources.get('unreadPages', [missing.join(', ')]), () => ui.tryAndHandle(use));
  else use();
}

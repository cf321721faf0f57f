import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';
import type { FileWindow } from '../files/fileTypes';
import { StorageFile } from '../files/StorageFile';

/** The name itself, or with the first number that makes it a new one. */
export function findFreeTitle(title: string, taken: ReadonlySet<string | null>): string {
  const end = title.search(/(\.\w+)?$/);
  const withNumber = (number: number): string => `${title.slice(0, end)} ${number}${title.slice(end)}`;
  let free = title;
  for (let number = 2; taken.has(free); number++) free = withNumber(number);
  return free;
}

/** Offers a name that no document in the browser has, unless the user has typed another one meanwhile. */
export function offerFreeTitle(ui: EditorUi, input: HTMLInputElement): void {
  const offered = input.value;
  const use = (titles: string[]): void => {
    if (input.value !== offered) return;
    const free = findFreeTitle(offered, new Set(titles));
    if (free === offered) return;
    input.value = free;
    if (document.activeElement === input) Editor.selectFilename(input);
  };
  // Without a list, the question whether to replace the document is left
  const ignore = (): void => {};
  StorageFile.listFiles(ui as FileWindow, null, files => use(files.map(({ title }) => title)), ignore);
}

/*
 * Lets the user choose a file from the disk or from the browser's storage and hands its text to
 * the surrounding window through `openFile`. The listeners are attached before the texts are
 * loaded; labels and stored files follow after that, as they need the texts.
 */
import '../editor/settings';
import { loadTexts } from '../app/start/texts';
import { qzResources } from '../core/util/qzResources';
import { extractGraphModelFromPng } from '../editor/ui/Editor/png';
import type { OpenFile } from '../editor/ui/OpenFile';

/** The page inside of the open dialog: the user chooses a file, and the window that shows the dialog gets it. */

interface StoredFile {
  title: string;
  lastModified?: number;
}

/** What the window around this page offers. */
interface Host {
  openFile?: OpenFile | null;
  openNew?: boolean;
  baseUrl?: string;
  open(url: string): unknown;
  listBrowserFiles?: ((success: (files: StoredFile[]) => void, error: () => void) => void) | null;
  openBrowserFile?: (title: string, success: (data: string) => void, error: () => void) => void;
  deleteBrowserFile?: (title: string, success: () => void, error: () => void) => void;
}

/**
 * A window of its own has an opener; in a frame that is null and the parent counts.
 */
const host = (window.opener ?? window.parent) as Host;
const find = <T extends HTMLElement>(id: string): T => document.getElementById(id) as T;
const form = find<HTMLFormElement>('openForm');
const input = find<HTMLInputElement>('upfile');
const openButton = find<HTMLButtonElement>('openButton');
const closeButton = find<HTMLButtonElement>('closeButton');
const list = find<HTMLUListElement>('storedFiles');

const hideWindow = (cancel: boolean): void => host.openFile?.cancel(cancel);

const formats = 'KESTLE, XML, PNG, SVG, HTML';

/**
 * Keeps the button in step with the choice, and shows the formats while there is none.
 */
const fileChanged = (): void => {
  openButton.disabled = !input.value;
  find('openSupported').textContent = input.files?.[0]?.name ?? formats;
};

/**
 * If the new window is blocked, `open` gives nothing and the consumer stays in place.
 */
function handOver(data: string, name: string, file?: File): void {
  // The new window asks its opener for the document, so that must not be the page in the dialog.
  if (host.openNew && host.baseUrl && host.open(host.baseUrl)) host.openFile?.setConsumer(null);
  host.openFile?.setData(data, name, undefined, file);
}

async function handleSubmit(event: SubmitEvent): Promise<void> {
  // Otherwise the browser would send the form and leave this page.
  event.preventDefault();
  const file = input.files?.[0];
  if (!file) return;
  // A PNG is binary, so it is read as a data URL from which the diagram is extracted; other files
  // are text already.
  if (!/\.png$/i.test(file.name)) {
    handOver(await file.text(), file.name, file);
    return;
  }
  const reader = new FileReader();
  // A picture without a diagram is handed over as empty text.
  reader.onload = () => handOver(extractGraphModelFromPng(reader.result as string) ?? '', file.name, file);
  reader.readAsDataURL(file);
}

function createButton(label: string, action: () => void): HTMLButtonElement {
  const button = document.createElement('button');
  // Buttons submit a surrounding form unless they have this type.
  button.type = 'button';
  button.textContent = label;
  button.addEventListener('click', action);
  return button;
}

function showStoredFiles(): void {
  if (!host.listBrowserFiles) return;
  const ignore = (): void => {};
  host.listBrowserFiles(files => {
    list.hidden = !files.length;
    list.replaceChildren(
      ...files.map(({ title }) => {
        const item = document.createElement('li');
        const open = (): void => host.openBrowserFile?.(title, data => handOver(data, title), ignore);
        // Builds the list anew once the file is gone.
        const remove = (): void => host.deleteBrowserFile?.(title, showStoredFiles, ignore);
        item.append(createButton(title, open), createButton(qzResources.get('delete'), remove));
        return item;
      }),
    );
  }, ignore);
}

// Sets the first state, before any change event.
fileChanged();
input.addEventListener('change', fileChanged);
form.addEventListener('submit', handleSubmit);
closeButton.addEventListener('click', () => hideWindow(true));
await loadTexts();
// Light and dark follow the window around this page, not the system.
const { colorScheme } = getComputedStyle((host as unknown as Window).document.body);
document.documentElement.style.colorScheme = colorScheme;
find('chooseButton').append(qzResources.get('chooseFile'));
closeButton.textContent = qzResources.get('cancel');
openButton.textContent = qzResources.get('open');
showStoredFiles();

import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../../editor/graph';
import { PAGE_LINK } from '../../editor/graph/links/linkKinds';
import type { EditorUi } from '../../editor/ui/EditorUi';

/** Stands for a link to a page that the document no longer has. */
export const MISSING_PAGE = 'pageNotFound';

/** A list of the pages of the document, whose values are links to them. */
export function createPageSelect(ui: EditorUi, link: string | null | undefined): HTMLSelectElement {
  const select = document.createElement('select');
  select.ariaLabel = qzResources.get('page');
  for (const page of ui.pages ?? []) select.add(new Option(page.getName() ?? '', PAGE_LINK + page.getId()));
  if (!Graph.isPageLink(link)) return select;
  select.value = link!;
  if (select.selectedIndex < 0) {
    select.add(new Option(qzResources.get('pageNotFound'), MISSING_PAGE), 0);
    select.selectedIndex = 0;
  }
  return select;
}

interface Choice {
  url: HTMLInputElement;
  page: HTMLInputElement;
}

/** Keys that lead past a field, or out of the dialog. */
const PASSING_KEYS = ['Tab', 'Shift', 'Enter', 'Escape'];

/** The choice between an address and a page. Going to a field chooses it, but not passing it on the way to a button. */
export function createLinkChoice(form: HTMLElement, input: HTMLInputElement, pages: HTMLSelectElement): Choice {
  const name = `linkKind${Math.random()}`;
  let isPassing = false;
  form.addEventListener('keydown', ({ key }) => (isPassing = key === 'Tab'), true);
  form.addEventListener('pointerdown', () => (isPassing = false), true);
  const addOption = (label: string, field: HTMLElement): HTMLInputElement => {
    const row = document.createElement('div');
    row.className = 'geLinkChoice';
    const text = document.createElement('label');
    const radio = document.createElement('input');
    radio.type = 'radio';
    radio.name = name;
    text.append(radio, label);
    row.append(text, field);
    form.append(row);
    field.addEventListener('focus', () => (radio.checked ||= !isPassing));
    field.addEventListener('input', () => (radio.checked = true));
    field.addEventListener('keydown', ({ key }) => (radio.checked ||= !PASSING_KEYS.includes(key)));
    return radio;
  };
  return { url: addOption(qzResources.get('webAddress'), input), page: addOption(qzResources.get('page'), pages) };
}

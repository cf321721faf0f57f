/*
 * Checks the template dialog mostly through the page, and the template index, its search and
 * `insertTemplate` by direct calls. A fresh application is opened before each test and destroyed
 * after it. `open` writes a list of templates into a data address, so the dialog fetches and reads
 * it as usual without a server. Because loading takes time, the tests wait for a visible sign,
 * such as `aria-pressed` on a tile or the dialog's disappearance, before they look at results.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { App } from '../../App';
import { openApplication } from '../../menus/openApplication.testing';
import { insertTemplate, NewDialog, showNewDialog } from '.';
import type { NewDialogOptions } from './NewDialog';
import { readTemplateIndex, TagIndex } from './templateIndex';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => {
  app.destroy();
  vi.restoreAllMocks();
});

const read = (content: string) => readTemplateIndex(`<templates>${content}</templates>`, 'index.xml');

test('templates belong to their sections, or to those that their folders name', () => {
  // The folders of a.xml give both its category and its part, b.xml has no folder and lands in the
  // category with the empty name, and c.xml follows its attributes instead of its folder. Stray
  // text, an empty `clibs` and a template without an address add nothing.
  const { categories, subCategories } = read(`
    <template url="flowcharts/process/a.xml" clibs="team" />
    <clibs name="team"><add>Uone</add><add>U two</add></clibs>
    <clibs name="empty" /> text <template title="no address" />
    <template url="b.xml" clibs="team" />
    <template url="flowcharts/c.xml" section="other" subsection="part" name="C" />`);
  const list = (entries: ReadonlyMap<string, { url: string }[]>) =>
    [...entries].map(([name, members]) => [name, members.map(({ url }) => url)]);
  expect(list(categories)).toEqual([
    ['flowcharts', ['flowcharts/process/a.xml']],
    ['', ['b.xml']],
    ['other', ['flowcharts/c.xml']],
  ]);
  expect([...subCategories].map(([name, parts]) => [name, list(parts)])).toEqual([
    ['flowcharts', [['process', ['flowcharts/process/a.xml']]]],
    ['other', [['part', ['flowcharts/c.xml']]]],
  ]);
  // Order in the list matters for `clibs`: a.xml stands before the definition of `team` and keeps
  // the bare name, while b.xml stands after it and gets the entries, encoded and joined by
  // semicolons.
  expect([...categories.values()].flat().map(({ clibs, tooltip }) => [clibs, tooltip])).toEqual([
    ['team', 'flowcharts/process/a.xml'],
    ['Uone;U%20two', 'b.xml'],
    [null, 'C'],
  ]);
});

test('a search finds what has all its words, in any case', () => {
  const tags = new TagIndex(read('<t url="a" tags="Flow;Chart" /><t url="b" title="Big plan" tags="flow" />'));
  const find = (text: string) => tags.find(text).map(({ url }) => url);
  // The unknown word stands last in one search and first in another, because either position has
  // to spoil the match.
  expect(['flow', 'CHART', 'chart  flow', 'flow chart nothing', 'nothing flow'].map(find)).toEqual([
    ['a', 'b'],
    ['a'],
    ['a'],
    [],
    [],
  ]);
  expect(find('big plan')).toEqual(['b']);
  // Entry c has no tags, and its title lacks the word "team", so the second search can succeed
  // only through the name of the category.
  tags.addCustom(new Map([['Team', [{ url: 'c', title: 'Flow plan' }]]]));
  expect([find('flow'), find('team plan')]).toEqual([['a', 'b', 'c'], ['c']]);
});

const diagram =
  '<qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/><qzCell id="2" value="drawn" vertex="1" parent="1"><qzGeometry width="9" height="9" as="geometry"/></qzCell></root></qzGraphModel>';
const toAddress = (text: string): string => `data:text/xml,${encodeURIComponent(text)}`;

/** Opens the dialog with so many templates, and waits for the first of them. */
async function open(count: number, options: NewDialogOptions = {}): Promise<HTMLElement> {
  // The number after `#` gives equal diagrams different addresses. Tags alternate between t0 and
  // t1, so a search for one of them finds about half of the templates.
  const entries = Array.from(
    { length: count },
    (_, i) => `<t url="${toAddress(diagram)}#${i}" section="all" title="T${i}" tags="t${i % 2}" />`,
  );
  showNewDialog(app, { templateFile: toAddress(`<templates>${entries.join('')}</templates>`), ...options });
  const dialog = document.querySelector<HTMLElement>('.geNewDialog')!;
  // The blank page heads the first category and is chosen automatically, so a pressed button shows
  // that the list has been read and its categories built.
  await vi.waitFor(() => expect(dialog.querySelector('[aria-pressed="true"]')).not.toBeNull());
  return dialog;
}

const isOpen = (): boolean => document.querySelector('.geNewDialog') !== null;

test('templates come in portions; a search leads back to where it began', async () => {
  const dialog = await open(75);
  // The second entry is the section `all` with its 75 templates. The first one would also count
  // the blank page.
  const category = dialog.querySelectorAll<HTMLElement>('.geTemplateCategory')[1];
  category.click();
  const tiles = (): number => dialog.querySelectorAll('.geTemplate').length;
  const grid = dialog.querySelector('.geTemplates')!;
  const counts = [tiles()];
  for (let i = 0; i < 3; i++) {
    grid.dispatchEvent(new Event('scroll'));
    grid.scrollTop = grid.scrollHeight;
    // Browsers deliver scroll events along with a frame, so two frames give the listener time to
    // add its portion.
    await new Promise(requestAnimationFrame);
    await new Promise(requestAnimationFrame);
    counts.push(tiles());
  }
  // Four counts are taken for three expected values, so one repeats. A set leaves open which one.
  expect(new Set(counts)).toEqual(new Set([30, 60, 75]));

  const search = dialog.querySelector('input')!;
  const find = (text: string): void => {
    search.value = text;
    search.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', cancelable: true }));
  };
  // The 37 odd numbers below 75 carry t1, which is more than one portion, so 30 tiles appear. No
  // category is marked during a search.
  find('t1');
  expect([tiles(), category.ariaCurrent]).toEqual([30, null]);
  search.value = 't';
  // Without Enter the search starts after the typing pause, hence the wait for its message.
  search.dispatchEvent(new InputEvent('input'));
  await vi.waitFor(() => expect(dialog.querySelector('[role="status"]')!.textContent).toBe('Results for “t”'));
  expect(tiles()).toBe(30);
  find('unknown');
  expect([tiles(), dialog.querySelector('[role="status"]')!.textContent]).toEqual([0, 'No results for “unknown”']);
  expect(dialog.querySelector<HTMLButtonElement>('[type="submit"]')!.disabled).toBe(true);
  // Three searches lie in between, yet the empty field has to lead to the category that was open
  // before the first.
  find('');
  expect([tiles(), category.ariaCurrent]).toEqual([30, 'true']);
});

test('a new diagram is made from the chosen template, under a name', async () => {
  const dialog = await open(2);
  const name = dialog.querySelector<HTMLInputElement>('.geDialogButtons input')!;
  const create = dialog.querySelector<HTMLElement>('.gePrimaryBtn')!;
  const tile = dialog.querySelectorAll<HTMLElement>('.geTemplate button')[1];
  // A name of blanks makes no file, and the dialog stays open for a better one.
  name.value = ' ';
  create.click();
  expect(isOpen()).toBe(true);
  name.value = 'Plan';
  // The second click comes before the diagram.
  tile.click();
  // The diagram is still loading, so this notes the wish to create instead of starting a second
  // load.
  tile.dispatchEvent(new MouseEvent('dblclick'));
  await vi.waitFor(() => expect(isOpen()).toBe(false));
  expect(app.getCurrentFile()!.getTitle()).toBe('Plan');
  expect(app.editor.graph.getChildVertices().map(cell => cell.value)).toEqual(['drawn']);
});

test('a diagram is made of the template that was chosen last, also when that is still on its way', async () => {
  const dialog = await open(2);
  let arrive = (): void => {};
  // Holds the diagram back until `arrive` is called. Meanwhile the blank page is still the stored
  // selection, and the final check shows that it was not used.
  vi.spyOn(app, 'loadTemplate').mockImplementation(async (_url, onload) => {
    arrive = () => onload(diagram);
  });
  dialog.querySelectorAll<HTMLElement>('.geTemplate button')[1].click();
  dialog.querySelector<HTMLElement>('.gePrimaryBtn')!.click();
  expect(isOpen()).toBe(true);
  arrive();
  await vi.waitFor(() => expect(isOpen()).toBe(false));
  expect(app.editor.graph.getChildVertices().map(cell => cell.value)).toEqual(['drawn']);
});

test('a diagram that somebody asked for goes there; without a list there is still an empty page', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const callback = vi.fn();
  // An address without a comma is no valid data address, so fetching fails and the index stays
  // empty. The blank page is still offered, and having no address it is reported with null.
  const dialog = await open(0, { templateFile: 'data:text/xml', callback });
  dialog.querySelector<HTMLElement>('.gePrimaryBtn')!.click();
  expect(callback).toHaveBeenCalledWith(app.emptyDiagramXml, expect.anything(), null, null);
  expect(isOpen()).toBe(false);
});

test('an empty page takes the paper of a template, one that holds something keeps its own', () => {
  const { graph } = app.editor;
  // In a replacement text, `$&` stands for the match, so the attributes land right behind the tag
  // name.
  const template = (width: number): string =>
    diagram.replace('<qzGraphModel', `$& pageWidth="${width}" pageHeight="50"`);
  insertTemplate(app, template(800));
  expect(graph.pageFormat.width).toBe(800);
  // The page holds one cell by now, so the width stays 800 while the second template's cell is
  // still added.
  insertTemplate(app, template(900));
  expect([graph.pageFormat.width, graph.getChildVertices().length]).toEqual([800, 2]);
});

test('labels of categories are short', () => {
  const dialog = new NewDialog(app, true, true);
  // The name has 25 characters, of which 18 remain before the ellipsis. An empty array still gives
  // a count.
  expect(dialog.getEntryTitle('a-category-of-25-letters-', [])).toBe('A-category-of-25-l… (0)');
});

test('Tab leads to one template and its preview, which Escape closes before the dialog', async () => {
  const dialog = await open(5);
  dialog.querySelector<HTMLElement>('[title="T3"]')!.click();
  const tile = dialog.querySelector('[title="T3"]')!.parentElement!;
  await vi.waitFor(() => expect(tile.querySelector('[aria-pressed="true"]')).not.toBeNull());
  // Of all the buttons in the grid, those of the chosen tile alone can be reached with Tab.
  const stops = [...dialog.querySelectorAll<HTMLElement>('.geTemplate button')].filter(
    ({ tabIndex }) => tabIndex === 0,
  );
  expect(stops).toEqual([...tile.querySelectorAll('button')]);
  stops[1].click();
  await vi.waitFor(() => expect(app.sidebar!.tooltip?.style.display).toBe('block'));
  const press = (): unknown =>
    stops[1].dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true }));
  // The event starts at the preview button and bubbles to the grid, which uses up the first
  // Escape. The second finds no preview and gets through to the dialog.
  press();
  expect([app.sidebar!.tooltip!.style.display, isOpen()]).toEqual(['none', true]);
  press();
  expect(isOpen()).toBe(false);
});

/*
 * Runs exports in real editor windows and reads back what they produce: files, image sizes,
 * requests to the service, and the state of the long work around them. Most tests start with
 * openDocument, which opens a document of two pages in a new window. An export made through the
 * dialog is caught by nextExport, which has to be called before the export starts, and confirmed
 * by press. The tests share one browser page, so those with fake timers restore them even when
 * they fail.
 */
import { expect, it, vi } from 'vitest';
import { createSvgDataUri } from '../../core/io/svgDataUri';
import { qzConstants } from '../../core/util/qzConstants';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import { doLongWork, GivenUp, goOn, unlessGivenUp } from '../../editor/ui/LongWork';
import { openWindow, type TestWindow } from '../../editor/ui/openWindow.testing';
import { PrintDialog } from '../../editor/ui/PrintDialog';
import { LocalFile } from '../files';
import { extractDiagram } from '../formats/embeddedDiagrams';
import '../formats/index';
import './commands';
import { runExport } from './exportTask';

/**
 * Holds what careless encoding spoils: letters outside Latin-1, quotes, markup, a line end of two
 * characters, '%41', which one decoding too many turns into 'A', and an element that looks like an
 * embedded diagram.
 */
const label = 'ä (b) "c" & <d>\r\n%41 привет <div class="qzgraph" data-qzgraph="x">pasted</div>';

/**
 * XML parsers turn a literal CR LF into LF, so the carriage return is written as a character
 * reference; replace handles the first one, and the label has no more. Other tests swap the
 * attribute page="0" for one they need. The shape measures 100 by 60, which the expected picture
 * sizes build on.
 */
const page = (name: string, value = ''): string =>
  `<diagram id="${name}" name="${name}"><qzGraphModel page="0"><root><qzCell id="0"/><qzCell id="1" parent="0"/>` +
  `<qzCell id="2" value="${qzUtils.htmlEntities(value).replace('\r', '&#xd;')}" style="html=1;" vertex="1" parent="1">` +
  '<qzGeometry x="10" y="20" width="100" height="60" as="geometry"/></qzCell></root></qzGraphModel></diagram>';

function openDocument(title: string, xml = `<qzfile>${page('A', label)}${page('B', 'second')}</qzfile>`): TestWindow {
  // The address still names the page that the last document showed.
  history.replaceState(null, '', location.pathname + location.search);
  const win = openWindow();
  const file = new LocalFile(win.ui, xml, title);
  win.ui.setCurrentFile(file);
  file.open();
  return win;
}

interface Saved {
  name: string;
  data: string;
}

/** What the next export writes. */
const nextExport = ({ ui }: TestWindow): Promise<Saved> =>
  new Promise(resolve => {
    // Replaces the method on this one window, so nothing is downloaded and no name is asked for.
    // The promise keeps the first export; later ones change nothing.
    ui.saveData = (name, _format, data) => resolve({ name, data });
  });

const press = (): void => document.querySelector<HTMLElement>('.geDialog .gePrimaryBtn')!.click();

async function getSize(uri: string): Promise<number[]> {
  const image = new Image();
  image.src = uri;
  await image.decode();
  return [image.naturalWidth, image.naturalHeight];
}

const png = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACklEQVR4nGNgAAAAAgABSK+kcQAAAABJRU5ErkJggg==';

it.each(['plan.kestle', 'plan.svg', 'plan.html', 'plan.png'])('%s opens again as what was saved', async title => {
  const { ui } = openDocument(title);
  // The second page is on view while the file is written, so a writer that takes the page on view
  // for the whole document is found out.
  ui.selectPage(ui.pages![1]);
  expect(ui.currentPage!.getName()).toBe('B');
  const text = title.endsWith('.png')
    ? `data:image/png;base64,${await new Promise<string>((resolve, reject) => ui.getEmbeddedPng(resolve, reject))}`
    : ui.getFileData(null, null, null, null, null, null, null, null, ui.getCurrentFile());
  // The picture shows the first page, whichever is on view.
  if (title.endsWith('.png')) expect(await getSize(text)).toEqual([101, 61]);
  // Pages can also be dropped into another diagram.
  if (title.endsWith('.html')) expect(ui.getPagesForXml(ui.extractGraphModelFromHtml(text)!)).toHaveLength(2);
  // Whatever the container was, the diagram is taken out of it as text and opened in a new window,
  // so nothing can survive merely because the old window still knows it.
  const again = openDocument(title, extractDiagram(text));
  expect(again.ui.pages!.map(({ node }) => node.getAttribute('name'))).toEqual(['A', 'B']);
  expect(again.graph.model.getCell('2')!.value).toBe(label);
});

it('exports carry the selection with what is being typed, in the size that was asked for', async () => {
  const win = openDocument('Plan.png');
  const other = win.addVertex('', 300, 0, 'other');
  win.graph.setSelectionCell(other);
  win.graph.startEditingAtCell(other);
  // The text is put into the open cell editor and not applied, so the export command itself has to
  // take it over.
  win.graph.cellEditor.textarea!.textContent = 'typed';
  const saved = nextExport(win);
  win.run('exportPng');
  const [zoom, border] = document.querySelectorAll<HTMLInputElement>('.geDialog input[type=number]');
  zoom.value = '200';
  border.value = '5';
  // This ticks the selection and the copy together, so the copy in the picture has to be limited
  // to the selection too.
  for (const choice of document.querySelectorAll<HTMLInputElement>('.geDialog input[type=checkbox]')) {
    choice.checked = true;
  }
  press();
  const { name, data } = await saved;
  expect(name).toBe('Plan-A.kestle.png');
  // The size fits a picture of 101 by 61 that is doubled and then gets the border of 5 on both
  // sides, unscaled: 101 * 2 + 10 = 212 and 61 * 2 + 10 = 132.
  expect(await getSize(`data:image/png;base64,${data}`)).toEqual([212, 132]);
  const copy = Editor.extractGraphModelFromPng(data)!;
  expect(copy).toMatch(/typed/);
  // The first word belongs to the unselected shape on the same page, the second to the other page.
  expect(copy).not.toMatch(/привет|second/);
});

// JPEG remembers its size together with PNG and so offers the 300 again. SVG has a memory of its
// own, still at its initial scale of 1, which the dialog shows as 100.
it.each([
  ['exportJpg', '300'],
  ['exportSvg', '100'],
])('after a PNG picture for print, %s offers a scale of %s %%', (command, scale) => {
  const win = openDocument('plan.kestle');
  const getZoom = (): HTMLInputElement => document.querySelector('.geDialog input[type=number]')!;
  win.run('exportPng');
  getZoom().value = '300';
  press();
  win.run(command);
  expect(getZoom().value).toBe(scale);
});

it('an SVG file of the selection shows it, on whichever page it is', () => {
  const { ui, graph } = openDocument('plan.kestle');
  // The text 'second' exists on this page alone, so a drawing made from the first page would fail
  // the check.
  ui.selectPage(ui.pages![1]);
  graph.selectAll();
  const svg = qzUtils.parseXml(ui.getFileData(false, true, null, null, false)).documentElement;
  expect(svg.textContent).toContain('second');
});

it('adds texts and the resolution in front of the image data only', () => {
  expect(Editor.writeGraphModelToPng(png, 'pHYs', 'dpi', 96)).toBe(
    'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACXBIWXMAAA7EAAAOxAGVKw4bAAAACklEQVR4nGNgAAAAAgABSK+kcQAAAABJRU5ErkJggg==',
  );
  let isRefused = false;
  // Content that doesn't begin as a PNG file does is refused: the callback runs and nothing is
  // returned.
  expect(Editor.writeGraphModelToPng(btoa('GIF89a'), 'tEXt', 'qzfile', '', () => (isRefused = true))).toBeUndefined();
  expect(isRefused).toBe(true);
});

it('typesets formulas on the canvas and in exports, and loads what does it only then', async () => {
  globalThis.VOVO_DORO_DIV = '/node_modules/mathjax/es5';
  // The label has one formula in TeX and one in AsciiMath notation, which makes the two containers
  // expected below. Formulas are typeset where the page has math="1".
  const xml = `<qzfile>${page('A', '\\(x^2\\) `sum_i`').replace('page="0"', 'math="1"')}</qzfile>`;
  const win = openDocument('plan.kestle', '<qzfile>' + page('A') + '</qzfile>');
  // This has to be checked before the document with formulas is opened, as all windows here share
  // one page and its scripts.
  expect(document.getElementById('MathJax-script')).toBeNull();
  const formulas = openDocument('plan.kestle', xml);
  const svg = await new Promise<string>(resolve =>
    formulas.ui.exportSvg(1, null, true, null, null, true, 0, null, null, null, null, null, true, resolve),
  );
  expect(svg.match(/<mjx-container /g)).toHaveLength(2);
  // The export hands over its text with the formulas already in it, while the canvas is typeset in
  // its own time and has to be polled.
  await expect.poll(() => formulas.graph.container!.querySelectorAll('mjx-container').length).toBe(2);
  win.graph.destroy();
});

it('a formula leaves a gap in its line that is no wider than for a text', async () => {
  const xml = `<qzfile>${page('A', '$$k_1$$').replace('page="0"', 'math="1"')}</qzfile>`;
  const { graph } = openDocument('plan.kestle', xml);
  const findFormula = (): Element | null => graph.container!.querySelector('mjx-container');
  await expect.poll(findFormula).not.toBeNull();
  expect(findFormula()!.parentElement!.getBoundingClientRect().height).toBeLessThan(20);
});

it('a formula that cannot be typeset holds up no others', () => {
  const [broken, sound] = ['`a`', '`b`'].map(textContent =>
    document.body.appendChild(Object.assign(document.createElement('p'), { textContent })),
  );
  // Fails when the broken element comes first in a call. The last call having the sound one alone
  // shows that it was still typeset by itself.
  const typeset = vi.fn(([element]: Element[]) => {
    if (element === broken) throw new Error('broken');
  });
  vi.stubGlobal('MathJax', { typeset, typesetClear() {} });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // One formula is waiting already when the broken one arrives, so both are pending at the time of
  // the failure.
  Editor.mathJaxQueue.push(sound);
  Editor.MathJaxRender(broken);
  expect(typeset).toHaveBeenLastCalledWith([sound]);
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it('puts images and fonts into pictures and leaves the address of those that cannot be loaded', async () => {
  const { editor } = openWindow().ui;
  const missing = `${location.origin}/images/missing.gif`;
  const xlink = `xmlns:xlink="${qzConstants.NS_XLINK}"`;
  const svg = qzUtils.parseXml(
    `<svg xmlns="${qzConstants.NS_SVG}" ${xlink}><image xlink:href="/images/close.gif"/><image xlink:href="${missing}"/></svg>`,
  ).documentElement;
  await new Promise(resolve => editor.convertImages(svg, resolve));
  // The GIF comes back as a PNG, so loaded images are converted and not merely copied. The one
  // that fails keeps its address, and the conversion still finishes.
  const [loaded, kept] = Array.from(svg.children, image => image.getAttribute('xlink:href'));
  expect(loaded).toMatch(/^data:image\/png;base64,/);
  expect(kept).toBe(missing);

  const rule = (url: string): string => `@font-face {src: url(${url}) format("woff2")}`;
  // A GIF serves as the font: its bytes are embedded unchecked under the WOFF2 type. The import in
  // front is kept as a link, with its address put in quotes.
  const css = await new Promise<string>(resolve =>
    editor.embedCssFonts(`@import url(a.css);\n${rule("'/images/close.gif'")}${rule(missing)}`, resolve),
  );
  expect(css).toMatch(/^@import url\("a.css"\);\n.*url\("data:application\/font-woff2;charset=utf-8;base64,R0lG/);
  expect(css).toContain(`url("${missing}")`);
  editor.addFontCss(svg, css);
  expect(Array.from(svg.getElementsByTagName('style'), style => style.textContent.slice(0, 7))).toEqual([
    '@import',
    '@font-f',
  ]);
});

it('embeds pictures as other programs show them: upright, and in no format that only browsers know', async () => {
  const { ui } = openDocument('plan.kestle');
  // The sides differ, so a turn shows in the size: 80 by 20 becomes 20 by 80.
  const canvas = Object.assign(document.createElement('canvas'), { width: 80, height: 20 });
  canvas.getContext('2d')!.fillRect(0, 0, 40, 20);
  const upright = canvas.toDataURL('image/jpeg');
  const photo = atob(upright.split(',')[1]);
  // A description with a single entry, by which the left side is the upper one
  const entry = '\x01\x12\0\x03\0\0\0\x01\0\x06\0\0';
  const description = `\xff\xe1\0\x22Exif\0\0MM\0\x2a\0\0\0\x08\0\x01${entry}\0\0\0\0`;
  // A JPEG file starts with a marker of two bytes, and the description has to follow directly
  // behind it.
  const lying = `data:image/jpeg;base64,${btoa(photo.slice(0, 2) + description + photo.slice(2))}`;
  const xlink = `xmlns:xlink="${qzConstants.NS_XLINK}"`;
  // The title has a letter outside Latin-1, at which a plain btoa would throw.
  const icon = `<svg xmlns="${qzConstants.NS_SVG}"><title>Ж</title></svg>`;
  const iconAddress = `data:image/svg+xml,${encodeURIComponent(icon)}`;
  const images = [upright, lying, canvas.toDataURL('image/webp'), iconAddress]
    .map(address => `<image xlink:href="${address}"/>`)
    .join('');
  const svg = qzUtils.parseXml(`<svg xmlns="${qzConstants.NS_SVG}" ${xlink}>${images}</svg>`).documentElement;
  // The copy is made before convertImages changes the original, so both ways of embedding start
  // from the same addresses. For the SVG icon they have to end with the same one.
  const quick = svg.cloneNode(true) as Element;
  ui.editor.embedOwnImages(quick, {});
  await new Promise(resolve => ui.editor.convertImages(svg, resolve));
  const [kept, turned, known, drawn] = Array.from(svg.children, image => image.getAttribute('xlink:href')!);
  expect([drawn, quick.lastElementChild!.getAttribute('xlink:href')]).toEqual(Array(2).fill(createSvgDataUri(icon)));
  // A picture that is fine already stays as it is, character by character; encoding a JPEG again
  // would lose quality.
  expect(kept).toBe(upright);
  expect(known).toMatch(/^data:image\/png/);
  // Without the description, browsers show it as others do
  expect(atob(turned.split(',')[1])).not.toContain('Exif');
  const image = new Image();
  image.src = turned;
  await image.decode();
  expect([image.width, image.height]).toEqual([20, 80]);
});

it.each([
  { format: 'pdf', currentPage: false, expected: { allPages: '1', from: undefined } },
  { format: 'pdf', currentPage: false, pages: { from: 0, to: 1 }, expected: { allPages: null, from: 0, to: 1 } },
  { format: 'xmlpng', expected: { format: 'png', embedXml: '1', from: 0 } },
  { format: 'png', isTransparent: true, expected: { bg: 'none', embedXml: '0' } },
  { format: 'jpeg', isTransparent: false, expected: { bg: '#ffffff' } },
])('asks for $format as $expected', ({ format, currentPage, pages, isTransparent, expected }) => {
  // Page numbers count from 0, so a range from 0 to 1 covers both pages of this document. Without
  // a range, a PDF of the whole document asks for all pages.
  const { ui } = openDocument('plan.kestle');
  const request = ui.downloadRequestBuilder(
    'name',
    format,
    true,
    '1',
    isTransparent,
    currentPage,
    1,
    0,
    false,
    false,
    pages,
  );
  expect(request).toMatchObject(expected);
  // The text of page B tells whether the whole document was sent. That is so when currentPage is
  // false, and for 'xmlpng', whose picture shows one page but carries the complete document. The
  // rows for 'png' and 'jpeg' leave currentPage out and get the first page alone.
  expect(String(request.xml).includes('second')).toBe(currentPage === false || format === 'xmlpng');
});

it.each([true, false])('a PDF file of one page takes the whole document along only as its copy: %s', includeCopy => {
  const { ui } = openDocument('plan.kestle');
  const requests: Record<string, unknown>[] = [];
  // Records the request that would be sent and answers with an empty success, so no service is
  // needed.
  ui.createDownloadRequest = (...args) => {
    requests.push(ui.downloadRequestBuilder(...args));
    return { send: () => {}, getStatus: () => 200, getText: () => '' };
  };
  // Skips the question for a name and asks for the request at once, as if the user had confirmed.
  ui.saveRequest = (name, _format, createRequest) => void createRequest(name, '1');
  const options = new PrintDialog(ui, '', () => {}).getOptions();
  ui.exportPdf({ ...options, includeCopy });
  expect(requests.map(({ xml }) => String(xml).includes('second'))).toEqual([includeCopy]);
  // With the copy, the document contains both pages, so the range from 0 to 0 has to tell the
  // service to draw the first one alone.
  expect(requests[0]).toMatchObject({ allPages: null, ...(includeCopy && { from: 0, to: 0 }) });
});

it.each([
  ['all pages', true, false, [['draft'], ['old']]],
  ['one page', true, true, [['old']]],
  ['the selection', false, false, [['old']]],
])('whoever draws %s learns which tags are hidden there', (_name, ignoreSelection, currentPage, expected) => {
  const { ui } = openDocument('plan.kestle');
  // Hidden tags belong to a page, so the order matters: 'draft' is hidden on page A, then the page
  // changes, and 'old' is hidden on page B. The request lists one group for each page drawn, in
  // page order; a selection or a single page gives just the group of page B.
  ui.editor.graph.setTagVisible('draft', false);
  ui.selectPage(ui.pages![1]);
  ui.editor.graph.setTagVisible('old', false);
  const { extras } = ui.downloadRequestBuilder('plan.pdf', 'pdf', ignoreSelection, '1', false, currentPage);
  expect(JSON.parse(String(extras)).hiddenTags).toEqual(expected);
});

// An empty line has no values at all, not one empty value. Doubled quotes inside quotes stand for
// one, blanks outside quotes are kept, and a comma at the end adds an empty value.
it.each([
  ['', []],
  ['a,b,,c', ['a', 'b', '', 'c']],
  ['"a, ""b""", c,', ['a, "b"', ' c', '']],
])('reads the values of %s', (line, fields) => {
  expect(Editor.prototype.csvToArray(line)).toEqual(fields);
});

it('saves an SVG file with pictures of all labels, however long it takes to draw them', async () => {
  const { ui } = openDocument('plan.svg');
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  try {
    // Keeps the original method, which the replacement calls after letting a minute pass on the
    // fake clock. A time limit set with setTimeout would thus run out in the middle of the
    // drawing. Taken off its object, the method needs apply to get its window back.
    const { replaceAlternateContent } = ui;
    ui.replaceAlternateContent = (...args) => {
      vi.advanceTimersByTime(60_000);
      replaceAlternateContent.apply(ui, args);
    };
    expect(await ui.completeSvg(ui.getFileData(false, true))).toContain('data:image/png');
  } finally {
    vi.useRealTimers();
  }
});

it('gives an export up only when it hangs, and offers to try again', async () => {
  // Timeouts stay real; just the intervals are moved by hand.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  try {
    const { ui } = openDocument('plan.kestle');
    const handleError = vi.spyOn(ui, 'handleError').mockImplementation(() => {});
    runExport(
      ui,
      () => new Promise(() => {}),
      () => {},
    );
    // The limit is four times ui.timeout. Each round stops one second short of it and then reports
    // progress with goOn, which starts the wait anew. So nearly three limits pass in total, and
    // the work is still running.
    for (let i = 0; i < 3; i++) {
      await vi.advanceTimersByTimeAsync(4 * ui.timeout - 1000);
      goOn();
    }
    expect([ui.spinner.active, handleError.mock.calls.length]).toEqual([true, 0]);
    // Now a whole limit passes without progress: the work ends, and the error carries the retry
    // that runExport has attached.
    await vi.advanceTimersByTimeAsync(4 * ui.timeout);
    expect(ui.spinner.active).toBe(false);
    expect(handleError.mock.lastCall![0]).toMatchObject({ retry: expect.any(Function) });
  } finally {
    vi.useRealTimers();
  }
});

it('a long export tells how far it is, and stops when the user gives it up', async () => {
  const { ui } = openDocument('plan.kestle');
  const finish = vi.fn();
  const make = vi.fn(async () => {
    // The loop has no end of its own; it stops when goOn rejects because the user has given up.
    // The remainder keeps the progress between 0 and 99 of 100.
    for (let steps = 0; ; steps++) await goOn(steps % 100, 100);
  });
  runExport(ui, make, finish);
  await vi.waitFor(() => expect(document.querySelector('.geLoadmaskProgress')!.textContent).toMatch(/^\d+ %$/), 5000);
  // Another one can't begin yet. Its user reads that, and closes the message.
  runExport(ui, make, finish);
  const message = document.querySelector('.geDialog button')!;
  // Escape inside the message closes the message alone. The first export keeps running, and the
  // second never called make.
  message.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  expect([ui.spinner.active, make.mock.calls.length, message.isConnected]).toEqual([true, 1, false]);
  // With the message gone, the same key gives up the export itself.
  window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  // The work has to see the rejection too, not just its caller; otherwise the loop would go on
  // unseen.
  await expect(make.mock.results[0].value).rejects.toBeInstanceOf(GivenUp);
  expect([ui.spinner.active, finish.mock.calls.length]).toEqual([false, 0]);
});

it('what never comes, as from a disk that has gone, can be given up, and has no say any more when it comes after all', async () => {
  const { ui } = openDocument('plan.kestle');
  let answer = (): void => {};
  const then = vi.fn();
  const disk = new Promise<void>(resolve => {
    answer = resolve;
  });
  const made = doLongWork(ui, 'loading', () => unlessGivenUp(disk).then(then));
  const button = await vi.waitUntil(() => document.querySelector<HTMLElement>('.geLoadmaskButton'), 5000);
  const { container } = ui.editor.graph;
  // The button vanishes together with the load mask, so the focus has to return to the canvas,
  // which had it before.
  container!.focus();
  button.focus();
  button.click();
  await expect(made).rejects.toBeInstanceOf(GivenUp);
  expect([ui.spinner.active, document.activeElement]).toEqual([false, container]);
  answer();
  // Both waits let pending continuations run first. Checked earlier, the function would count as
  // not called merely because its turn hadn't come.
  await disk;
  await Promise.resolve();
  expect(then).not.toHaveBeenCalled();
});

it('a picture gets the name and the copy of what it shows, whatever the user does meanwhile', async () => {
  const win = openDocument('plan.kestle');
  const { ui } = win;
  const cache = ui.getImageCache();
  // The export asks for the image cache while it works, which makes this a handy moment to plan a
  // page change. The timeout lets the running step finish, so the change falls into the export and
  // not before it.
  vi.spyOn(ui, 'getImageCache').mockImplementation(() => {
    setTimeout(() => ui.selectPage(ui.pages![1]));
    return cache;
  });
  const saved = nextExport(win);
  ui.exportImage(1, false, true, false, true, 0, false, true);
  const { name, data } = await saved;
  // Page B is on view by now, yet the name and the copy still come from page A, where the export
  // began.
  expect([ui.currentPage!.getName(), name]).toEqual(['B', 'plan-A.kestle.png']);
  const copy = extractDiagram(`data:image/png;base64,${data}`);
  expect(copy).toContain('name="A"');
});

it('a page that leaves the document alone takes the picture of the page behind it along', () => {
  const link = qzUtils.htmlEntities(JSON.stringify({ src: 'data:page/id,B' }));
  const first = page('A').replace('page="0"', `page="0" backgroundImage="${link}"`);
  const { ui } = openDocument('plan.kestle', `<qzfile>${first}${page('B', 'behind')}</qzfile>`);
  const getBackground = (text: string): any => {
    const [model] = qzUtils.parseXml(text).getElementsByTagName('qzGraphModel');
    return JSON.parse(model.getAttribute('backgroundImage')!);
  };
  // Page A is sent alone, so its link to page B would lead nowhere; the request has to hold the
  // picture itself. Its width of 101 comes from the shape of 100 on page B.
  const request = ui.downloadRequestBuilder('plan', 'pdf', true, '0', false, true);
  expect(getBackground(String(request.xml))).toMatchObject({ src: expect.stringMatching(/^data:image/), width: 101 });
  expect(getBackground(String(request.xml))).not.toHaveProperty('originalSrc');
  // The document keeps its link: building the request must not change the page that is open.
  expect(getBackground(ui.getFileData(true))).toEqual({ src: 'data:page/id,B' });
});

/*
 * Builds embed texts, links and pictures with an application opened anew for each test, then reads
 * them back to see what they carry. The one vertex has a label with `<` and quotes, so text that
 * is escaped wrongly tends to break the parsing. `read` goes through the same steps as a page
 * would: HTML first, then the JSON in the data attribute.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Graph } from '../../editor/graph';
import type { App } from '../App';
import { openApplication } from '../menus/openApplication.testing';
import { createHtml } from './createHtml';
import type { EmbedOptions } from './EmbedOptionsDialog';
import { GoogleSitesDialog } from './GoogleSitesDialog';

let app: App;
beforeEach(() => {
  app = openApplication();
  app.editor.graph.insertVertex(null, null, 'a < "b"', 0, 0, 80, 40);
});
afterEach(() => app.destroy());

/**
 * The baseline has its switches off, and `read` lays the given options over it, so a test names
 * just what it turns on.
 */
const nothing: EmbedOptions = {
  ...{
    fit: false,
    allPages: false,
    layers: false,
    tags: false,
    lightbox: false,
    edit: false,
    shadow: false,
    retina: false,
  },
  ...{ publicUrl: null, initialZoom: '100%', editLink: '', zoomEnabled: false, linkTarget: 'auto', linkColor: 'none' },
};

/** What the viewer reads from the element in a page. */
const read = (options: Partial<EmbedOptions>): any => {
  // Parsing as HTML undoes the entities in the attribute before JSON.parse sees it. A quote left
  // bare would end the attribute early and make the JSON unreadable.
  const page = new DOMParser().parseFromString(createHtml(app, { ...nothing, ...options }).element, 'text/html');
  return JSON.parse(page.querySelector<HTMLElement>('.qzgraph')!.dataset.qzgraph!);
};

test('a snippet holds the diagram, or its address, and only what was chosen', () => {
  const { xml, ...rest } = read({});
  expect(app.getPagesForXml(xml)).toHaveLength(1);
  expect(rest).toEqual({ lightbox: false, nav: true, filename: 'plan.kestle' });
  const publicUrl = 'https://example.org/a?b&c';
  // "50%" has to arrive as the number 0.5. The exact match also proves that `url` takes the place
  // of `xml`, and that a chosen lightbox is named in `toolbar` instead of having its own key.
  expect(read({ publicUrl, initialZoom: '50%', layers: true, lightbox: true, linkColor: '#ff0000' })).toEqual({
    ...{ highlight: '#ff0000', nav: true, filename: 'plan.kestle', zoom: 0.5 },
    ...{ toolbar: 'layers lightbox', url: publicUrl },
  });
});

test('a link carries a document that is stored nowhere, and names one that has an address', () => {
  const link = (lightbox: boolean, url?: string, useOpenParameter = false): URL =>
    new URL(app.createLink('auto', '#ff0000', false, lightbox, '', false, url, false, ['lang=en'], useOpenParameter));
  const copy = link(false);
  // slice(2) drops the "#" and the one letter after it; the rest is the encoded, compressed
  // document.
  expect(Graph.decompress(decodeURIComponent(copy.hash.slice(2)))).toContain('a &lt;');
  expect(copy.search).toBe('?lang=en&title=plan.kestle');
  const { hash, searchParams } = link(true, 'https://example.org/a b');
  expect(decodeURIComponent(hash)).toBe('#Uhttps://example.org/a b');
  expect(Object.fromEntries(searchParams)).toMatchObject({ lightbox: '1', highlight: 'ff0000', title: 'plan.kestle' });
  expect(link(false, 'https://example.org/a', true).search).toMatch(/&open=Uhttps%3A%2F%2Fexample.org%2Fa$/);
});

test('whoever edits a copy of a diagram that a link only shows gets the whole editor', () => {
  const { href } = location;
  const open = vi.spyOn(window, 'open').mockReturnValue(window);
  history.replaceState(null, '', '/editor/?client=1&lightbox=1&edit=_blank&layers=1&lang=en');
  app.openInOwnWindow('<qzGraphModel/>', null, true, () => {});
  // The address is put back before the assertion, so that a failure there doesn't leave it changed
  // for later tests.
  history.replaceState(null, '', href);
  expect(open).toHaveBeenCalledWith('/editor/?lang=en');
  open.mockRestore();
});

test('plug-ins get a picture that opens the diagram', async () => {
  const create = (lightbox: boolean): Promise<string> =>
    new Promise((resolve, reject) =>
      app.createEmbedImage(true, false, false, lightbox, '_blank', false, resolve, reject),
    );
  expect(await create(true)).toMatch(/^<img src="data:image\/png;base64,.* style="cursor:pointer;.*edit=_blank/);
  expect(await create(false)).not.toMatch(/onclick|cursor/);
});

test('a gadget finds the diagram at its address', () => {
  globalThis.GADGET_URL = 'https://sites.example';
  const dialog = new GoogleSitesDialog(app, 'https://example.org/a?b&c');
  const address = new URL(dialog.container.querySelector<HTMLInputElement>('[readonly]')!.value);
  const { diagram, ...rest } = Object.fromEntries(address.searchParams);
  // searchParams undoes the URL encoding, so the `&amp;` that remains shows that the address was
  // escaped for markup before it was encoded.
  expect(diagram).toBe('https://example.org/a?b&amp;c');
  expect(rest).toMatchObject({ type: '4', title: 'plan.kestle', pan: '1', x0: '0' });
  expect(new GoogleSitesDialog(app, null).container.querySelector<HTMLInputElement>('[readonly]')!.value).toBe('');
});

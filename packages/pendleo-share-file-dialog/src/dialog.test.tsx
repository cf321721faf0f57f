/*
 * Tests the dialog through the DOM, with a fake service in place of `fetch`. `serve` installs the
 * fake and returns the list of requests that it goes on filling; `show` mounts the dialog for
 * document 42 and waits for the expected right; `choose` clicks a label by its text. `serve` has
 * to come before `show`, because the dialog loads its right as soon as it is mounted. Answers
 * arrive later, so the tests poll for what they expect instead of reading it once.
 */
import React from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, expect, it, vi } from 'vitest';
import { AccessRight, getAccessRightFromShareLinkResponse } from './accessRights';
import { PendleoFileAccessDialog } from './index';

// The tests find the rights by their English texts, and `getText` would give the Russian ones for
// a page without this language.
document.documentElement.lang = 'en';

/** The sharing interface of the service, with one document. */
function serve(links: { Uid: string; AccessType: number }[], refused?: string): string[] {
  // Returned before any request is made and filled afterwards, so a test holds a live list.
  const requests: string[] = [];
  vi.spyOn(window, 'fetch').mockImplementation(async (input, init) => {
    const { pathname, searchParams } = new URL(String(input));
    // Loading the links isn't recorded: it happens at the start, before each change and after a
    // failure, and would bury the changes that the tests compare.
    if (pathname !== '/api/v1/Share') requests.push(`${init?.method} ${pathname}?${searchParams}`);
    // Comes after the recording, so a refused request still counts, and before the changes below,
    // so it leaves the links as they were.
    if (pathname === refused) return new Response('', { status: 500 });
    if (pathname === '/api/v1/Link') {
      links.splice(
        links.findIndex(({ Uid }) => Uid === searchParams.get('Uid')),
        1,
      );
    }
    // Works on the array of the caller, like the deletion above. A made link has the Uid 'new', by
    // which the first test recognises its deletion later.
    if (pathname === '/api/v1/Generate') links.push({ Uid: 'new', AccessType: Number(searchParams.get('accessType')) });
    return Response.json({ ShareLinks: links });
  });
  return requests;
}

/**
 * Shared by `show` and `render`, so that a second `render` gives the mounted dialog new props
 * instead of mounting another one.
 */
let root: Root;
const render = (documentId: number): void =>
  root.render(
    <PendleoFileAccessDialog
      apiUrl="https://disk.example"
      documentId={documentId}
      fileName="plan"
      onClose={() => {}}
    />,
  );

async function show(right: string): Promise<HTMLElement> {
  const container = document.createElement('div');
  document.body.replaceChildren(container);
  root = createRoot(container);
  render(42);
  // Until the service has answered, the dialog marks `NONE`; the poll waits for the loaded right
  // to take its place.
  await expect.poll(() => getRight(container)).toBe(right);
  return container;
}

/**
 * Gives undefined while nothing is drawn yet, which lets a poll go on instead of failing with an
 * error.
 */
const getRight = (container: HTMLElement): string | null | undefined =>
  container.querySelector('input[type=radio]:checked')?.parentElement?.textContent;

/**
 * Compares the whole text, so a label must hold nothing besides it. An unknown text throws here.
 */
const choose = (container: HTMLElement, label: string): void =>
  [...container.querySelectorAll('label')].find(({ textContent }) => textContent === label)!.click();

// Puts the real `fetch` and `console.error` back, so that no test runs with the service of
// another.
afterEach(() => vi.restoreAllMocks());

// With links of both kinds, as in [0, 4], reading wins; 4 alone means writing, and an empty list
// no access.
it.each([
  [[0, 4], AccessRight.READ],
  [[4], AccessRight.WRITE],
  [[], AccessRight.NONE],
])('links with the rights %j count as %s', (types, right) => {
  const ShareLinks = types.map(AccessType => ({ Uid: 'x', AccessType }));
  expect(getAccessRightFromShareLinkResponse({ ShareLinks })).toBe(right);
});

it('replaces the link of the present right', async () => {
  const requests = serve([{ Uid: 'a', AccessType: 0 }]);
  const container = await show('Can view');
  choose(container, 'Can edit');
  await expect.poll(() => getRight(container)).toBe('Can edit');
  // The old link goes first, found by the Uid from the loaded list, and only then is the new one
  // made. The parameters stand in the order in which `replaceLink` writes them.
  expect(requests).toEqual(['DELETE /api/v1/Link?Uid=a', 'GET /api/v1/Generate?id=42&type=2&lifeTime=10&accessType=4']);
  choose(container, 'No access');
  await expect.poll(() => getRight(container)).toBe('No access');
  // The first two requests belong to the change before. `NONE` needs no new link, so a single
  // deletion follows.
  expect(requests.slice(2)).toEqual(['DELETE /api/v1/Link?Uid=new']);
});

it('a link that the service keeps is shown as open', async () => {
  // Refuses deletions only; loading still works, and that is how the dialog finds out that the
  // link is still there.
  const requests = serve([{ Uid: 'a', AccessType: 4 }], '/api/v1/Link');
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const container = await show('Can edit');
  choose(container, 'No access');
  // One request, not two: the refused deletion throws, so no new link is asked for.
  await expect.poll(() => requests.length).toBe(1);
  choose(container, 'Can view');
  // The second change reaches the service too, which shows that a failure doesn't block the queue.
  // It begins with a deletion again, because the stored right is still `WRITE`.
  await expect.poll(() => requests.length).toBe(2);
  expect(getRight(container)).toBe('Can edit');
  // The first argument is the fixed text of `report`, the second the error, whose message ends
  // with the status.
  expect(String(log.mock.calls[0][1])).toContain('500');
});

it('the link opens sketches in their own theme', async () => {
  serve([{ Uid: 'a', AccessType: 0 }]);
  const container = await show('Can view');
  const getLink = (): string => container.querySelector('a')!.href;
  expect(getLink()).toBe(`${location.origin}${location.pathname}#42`);
  container.querySelector<HTMLElement>('[role=switch]')!.click();
  // The address changes only after the link has been replaced at the service, hence the poll.
  await expect.poll(getLink).toBe(`${location.origin}${location.pathname}?ui=sketch#42`);
});

it('shows the link of another document when it gets that', async () => {
  const links = [{ Uid: 'a', AccessType: 0 }];
  serve(links);
  const container = await show('Can view');
  // The fake answers from this same array and doesn't look at the document's number, so document
  // 43 gets a link for writing.
  links[0].AccessType = 4;
  // The same root with another number: the effect runs again and loads the right of the new
  // document.
  render(43);
  await expect.poll(() => getRight(container)).toBe('Can edit');
  expect(container.querySelector('a')!.href).toMatch(/#43$/);
});

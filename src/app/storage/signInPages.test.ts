/*
 * Runs `finishSignIn` with a mock window and checks what the opener receives and whether the page
 * closes itself.
 */
import { expect, it, vi } from 'vitest';
import { finishSignIn } from './signInPages';

const site = 'https://editor.example/page.html';

// Values stay encoded, as `a%2Fb` shows. Dropbox finds a token only if `&` follows it, so
// `#uid=1&access_token=ab` gives null, while GitHub takes all that follows `code=`, the state
// included.
it.each([
  ['dropbox', 'onDropboxCallback', '#access_token=a%2Fb&uid=1', 'a%2Fb'],
  ['dropbox', 'onDropboxCallback', '#uid=1&access_token=ab', null],
  ['github', 'onGitHubCallback', '?code=ab&state=1', 'ab&state=1'],
  ['gitlab', 'onGitLabCallback', '#access_token=ab', 'ab'],
  ['gitlab', 'onGitLabCallback', '?access_token=ab&state=1', 'ab'],
  ['onedrive', 'onOneDriveCallback', '#token_type=x&access_token=a=%20b&state=1', 'a=%20b'],
  ['onedrive', 'onOneDriveCallback', '#error=denied', null],
])('%s hands over to %s what %s says', (service, callback, address, expected) => {
  const opener = { [callback]: vi.fn() };
  const page = { opener, location: new URL(site + address), close: vi.fn(), alert: vi.fn() };
  finishSignIn(service, page as unknown as Window);
  expect(opener[callback]).toHaveBeenCalledWith(expected, page);
  expect(page.close).toHaveBeenCalledTimes(service === 'gitlab' ? 1 : 0);
});

it('tells of a window that fails to take the answer, and does nothing without one', () => {
  const fail = (): never => {
    throw new Error('no');
  };
  const page = { opener: { onGitHubCallback: fail }, location: new URL(site), close: vi.fn(), alert: vi.fn() };
  finishSignIn('github', page as unknown as Window);
  expect(page.alert).toHaveBeenCalledWith('GitHub: Error: no');
  // Without an opener the function returns before it reads `location`, which this page lacks.
  finishSignIn('github', { opener: null } as Window);
});

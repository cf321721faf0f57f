import type { Session } from '../platform/debuggingPipe';
import type { HiddenBrowser } from '../platform/HiddenBrowser';

/** Reads all of a stream of the browser. */
async function readStream(session: Session, handle: string): Promise<Buffer> {
  const parts: Buffer[] = [];
  for (;;) {
    const { data, base64Encoded, eof } = await session.send('IO.read', { handle });
    parts.push(Buffer.from(data, base64Encoded ? 'base64' : 'utf8'));
    if (eof) return Buffer.concat(parts);
  }
}

/**
 * A picture or a font from another server as a data URI; null when it can't be had. Browsers show pictures that their
 * servers don't let pages read, and exports need these too. So a hidden page asks for them, as the browser itself does.
 */
export async function loadWebFile(browser: HiddenBrowser, url: string): Promise<string | null> {
  if (!/^https?:/.test(url)) return null;
  const page = await browser.createPage();
  const { session } = page;
  try {
    session.post('Runtime.runIfWaitingForDebugger');
    const { frameTree } = await session.send('Page.getFrameTree');
    const { resource } = await session.send('Network.loadNetworkResource', {
      frameId: frameTree.frame.id,
      url,
      options: { disableCache: false, includeCredentials: false },
    });
    if (!resource.success) return null;
    const type = Object.entries(resource.headers ?? {}).find(([name]) => name.toLowerCase() === 'content-type')?.[1];
    const content = await readStream(session, resource.stream);
    return `data:${String(type ?? 'application/octet-stream').split(';')[0]};base64,${content.toString('base64')}`;
  } finally {
    page.close();
  }
}

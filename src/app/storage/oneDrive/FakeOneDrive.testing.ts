/*
 * Stands in for the service in tests and answers requests from a map of entries instead of the
 * network. The constructor registers handlers by method and address; those for items go through
 * one helper, which finds the entry before the handler runs. Reading handlers return the described
 * item or its content, while writing ones replace it in the map, so that later requests see the
 * change. Tests can also fill the map with `store` and look into it with `read`, without a
 * request.
 */
import { type FakeAnswer, type FakeRequest, FakeService } from '../FakeService.testing';
import type { DriveItem } from './items';

interface Entry {
  /**
   * Id of the folder that holds the entry; empty for the top folder, so that no listing contains
   * it.
   */
  item: DriveItem;
  parent: string;
  content?: Blob;
}

/** OneDrive and the sign-in address of the deployment, in memory. All lies in the drive "d". */
export class FakeOneDrive extends FakeService {
  readonly entries = new Map<string, Entry>();
  /**
   * Both what `createToken` hands out and what requests below /graph must carry. Changing it makes
   * tokens given out earlier expire.
   */
  token = 'token-1';
  isRemembered = false;
  /**
   * Shared by ids and eTags, so no number comes twice: the top folder takes e1, and the first
   * stored file gets the id i2 and the eTag e3.
   */
  private count = 0;

  constructor() {
    super();
    this.entries.set('top', { item: this.describe('top', 'root', ''), parent: '' });
    this.on('GET', /^\/onedrive$/, ({ url }) => {
      // With `getState` the address gives a state for the sign-in; without it, a new token or 401,
      // depending on `isRemembered`.
      if (url.searchParams.has('getState')) return { status: 200, body: 'state-1' };
      return this.isRemembered ? { status: 200, body: this.createToken() } : { status: 401 };
    });
    this.on('GET', /^\/graph\/me$/, () => ({
      status: 200,
      body: { id: 'u1', mail: 'anna@example.org', displayName: 'Anna' },
    }));
    this.onItem('GET', '', ({ item }) => ({ status: 200, body: item }));
    this.onItem('GET', '/children', (_entry, id) => {
      const inside = [...this.entries.values()].filter(({ parent }) => parent === id);
      return { status: 200, body: { value: inside.map(({ item }) => item) } };
    });
    this.onItem('GET', '/children/([^/]+)', (_entry, id, _request, name) => {
      const found = this.findIn(id, decodeURIComponent(name));
      return found ? { status: 200, body: found.item } : { status: 404 };
    });
    this.onItem('PUT', '/children/([^/]+)/content', (_entry, id, { body }, name) => ({
      status: 201,
      body: this.store(decodeURIComponent(name), body, id),
    }));
    this.onItem('PUT', '/content/', ({ item, parent }, _id, { body, headers }) => {
      // Without an If-Match header any version is overwritten. With one, an older eTag leads to
      // 412 and the content stays.
      const isOther = headers['If-Match'] && headers['If-Match'] !== item.eTag;
      return isOther
        ? { status: 412, body: { error: {} } }
        : { status: 200, body: this.store(item.name, body, parent) };
    });
    // Renames, moves or does both: what the body leaves out keeps its value. The entry stays under
    // its id, but its eTag changes.
    this.onItem('PATCH', '', (entry, _id, { body }) => {
      const { name, parentReference } = JSON.parse(body);
      entry.parent = parentReference?.id ?? entry.parent;
      entry.item = this.describe(entry.item.id, name ?? entry.item.name, entry.parent, entry.content);
      return { status: 200, body: entry.item };
    });
    this.on('GET', /^\/download\/(\w+)$/, async ({ headers }, [, id]) => {
      // The addresses of contents are for everybody who has them.
      if (headers.Authorization) return { status: 400 };
      return { status: 200, body: await this.entries.get(id)!.content!.text() };
    });
    for (const method of ['GET', 'PUT', 'POST', 'PATCH']) {
      this.on(method, /^\/graph/, ({ headers }) =>
        headers.Authorization === `Bearer ${this.token}`
          ? null
          : { status: 401, body: { error: { message: 'Expired' } } },
      );
    }
  }

  createToken(): object {
    return { access_token: this.token, expires_in: 3600 };
  }

  /** Answers below the addresses of items: "/me/drive/root", "/me/drive/items/ID" and "/drives/d/items/ID". */
  private onItem(
    method: string,
    rest: string,
    answer: (entry: Entry, id: string, request: FakeRequest, name: string) => FakeAnswer,
  ): void {
    // The id is missing for "root", so the default "top" applies; "items/root" is turned into
    // "top" below. A group in `rest` comes after the id and reaches the handler as `name`.
    const path = new RegExp(`^/graph/(?:me/drive|drives/d)/(?:root|items/(\\w+))${rest}$`);
    this.on(method, path, (request, [, id = 'top', name]) => {
      const entry = this.entries.get(id === 'root' ? 'top' : id);
      // Handlers get the entry's own id, not the alias from the address, because children are
      // found by comparing it with `parent`.
      return entry ? answer(entry, entry.item.id, request, name) : null;
    });
  }

  private findIn(parent: string, name: string): Entry | undefined {
    return [...this.entries.values()].find(entry => entry.parent === parent && entry.item.name === name);
  }

  /** Folders have no content. */
  store(name: string, content?: string | Blob, parent = 'top'): DriveItem {
    // A name that exists in the folder keeps its id, so storing again replaces the entry rather
    // than adding a second one.
    const id = this.findIn(parent, name)?.item.id ?? `i${++this.count}`;
    // An empty string still makes a file, since its Blob is an object; only `undefined` makes a
    // folder.
    const stored = content === undefined ? undefined : new Blob([content]);
    const item = this.describe(id, name, parent, stored);
    this.entries.set(id, { item, parent, content: stored });
    return item;
  }

  private describe(id: string, name: string, parent: string, content?: Blob): DriveItem {
    return {
      ...{ id, name, eTag: `e${++this.count}`, webUrl: `https://drive.example.org/${name}` },
      parentReference: { driveId: 'd', id: parent },
      ...(content
        ? { file: { mimeType: 'text/plain' }, '@microsoft.graph.downloadUrl': `${location.origin}/download/${id}` }
        : { folder: {} }),
    };
  }

  async read(id: string): Promise<string> {
    // Takes ids with and without a drive: "d/i2" and "i2" read the same entry. A folder or an
    // unknown id rejects.
    return this.entries.get(id.split('/').at(-1)!)!.content!.text();
  }
}

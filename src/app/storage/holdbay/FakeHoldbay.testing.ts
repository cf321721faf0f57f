/*
 * Answers the requests of the Holdbay client from a map of documents, so that tests need no
 * server. The constructor registers the handlers, which share `documents` with the methods that
 * tests call directly to fill and read it. Versions are kept newest first, and both downloads and
 * `read` rely on this.
 */
import { FakeService } from '../FakeService.testing';
import type { DirectoryEntry, Version } from './documents';

interface Stored {
  entry: DirectoryEntry & { DirectoryId: string };
  versions: { version: Version; content: string }[];
}

/** The disk and its suite, in memory. Directories have no versions. */
export class FakeHoldbay extends FakeService {
  readonly documents = new Map<string, Stored>();
  /** Shown modules, then the hidden one that signs users in. */
  modules = [
    { Name: 'Disk', Url: 'https://disk.example.org', Title: 'Disk', Icon: 'disk.svg', ShowItem: true },
    { Name: 'Kestle', Url: 'https://kestle.example.org', Title: 'Kestle', Icon: 'kestle.svg', ShowItem: true },
    { Name: 'Admin', Url: 'https://admin.example.org', Title: 'Admin', Icon: 'admin.svg', ShowItem: false },
  ];
  /** 0 when nobody is signed in. */
  userId = 7;
  private count = 0;

  constructor() {
    super();
    const json = (body: unknown): { status: number; body: unknown } => ({ status: 200, body });
    // Reads the fields at the time of the request, so a test may change `modules` or set `userId`
    // to 0 after construction.
    this.on('GET', /^\/api\/v1\/settings$/, () =>
      json({ ModuleSettings: { ModuleUrls: this.modules }, UserId: this.userId }),
    );
    this.on('GET', /^\/api\/v1\/User$/, () =>
      json({ Id: 7, Email: 'anna@example.org', FirstName: 'Анна', Surname: 'Петрова', HasAvatar: false }),
    );
    this.on('POST', /\/User\/Names$/, () => json([{ Id: 7, Name: 'Анна' }]));
    // A request without an id lists what was stored without a directory.
    this.on('GET', /\/DocumentDirectory\/Get$/, ({ url }) => {
      const directory = url.searchParams.get('id') ?? '';
      const inside = [...this.documents.values()].filter(({ entry }) => entry.DirectoryId === directory);
      return json(inside.map(({ entry }) => entry));
    });
    this.on('GET', /\/Documents\/Exists$/, ({ url: { searchParams } }) => {
      const isTaken = !!this.findIn(searchParams.get('directoryId')!, searchParams.get('name')!);
      return { status: 200, body: String(isTaken) };
    });
    this.on('GET', /\/Documents\/(Get|Versions|Download|Rename)$/, ({ url: { searchParams } }, [, operation]) => {
      // An id that isn't in the map throws here instead of giving an answer with an error status.
      const { entry, versions } = this.documents.get(searchParams.get('id')!)!;
      if (operation === 'Versions') return json(versions.map(({ version }) => version));
      if (operation === 'Download') {
        const fileId = searchParams.get('fileId');
        // Without a file id the first version matches, which is the newest.
        const found = versions.find(({ version }) => !fileId || version.FileId === fileId);
        return { status: 200, body: found!.content };
      }
      if (operation === 'Rename') entry.Name = searchParams.get('name')!;
      return json(entry);
    });
    this.on('POST', /\/Documents\/Move$/, ({ body }) => {
      const { Ids, ToDirectoryId } = JSON.parse(body);
      for (const id of Ids) this.documents.get(id)!.entry.DirectoryId = ToDirectoryId;
      return { status: 200, body: 'true' };
    });
    this.on('POST', /\/Documents\/Upload$/, async ({ body, headers }) => {
      // Just the first field of the form counts, and its key is the name of the document.
      const [[name, file]] = [...(body as FormData)] as [string, File][];
      return json([this.store(name, await file.text(), headers.DirectoryId, headers.DocumentId)]);
    });
  }

  private findIn(directoryId: string, name: string): Stored | undefined {
    return [...this.documents.values()].find(({ entry }) => entry.DirectoryId === directoryId && entry.Name === name);
  }

  /**
   * The default id is counted before the version: on a new fake the first call gives n1 and v2,
   * the next n3 and v4. A known id adds a version in front, but the entry is replaced as a whole,
   * so a call without the directory takes the document out of the one it was in.
   */
  store(name: string, content: string, directoryId = '', id = `n${++this.count}`): Stored['entry'] {
    const previous = this.documents.get(id)?.versions ?? [];
    // All versions bear the same date, so only their order in the array tells which is newer.
    const version = { FileId: `v${++this.count}`, Date: '2026-01-02T03:04:05Z', Size: content.length, OwnerId: 7 };
    const entry = { Id: id, Name: name, DirectoryId: directoryId, MimeType: 'application/x-kestle' };
    this.documents.set(id, { entry, versions: [{ version, content }, ...previous] });
    return entry;
  }

  /**
   * Since a directory gets no versions, `read` throws for its id.
   */
  addDirectory(name: string, Type: number, directoryId = ''): string {
    const id = `n${++this.count}`;
    this.documents.set(id, { entry: { Id: id, Name: name, Type, DirectoryId: directoryId }, versions: [] });
    return id;
  }

  read(id: string): string {
    return this.documents.get(id)!.versions[0].content;
  }
}

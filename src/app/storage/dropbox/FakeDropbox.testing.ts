/*
 * Answers the requests of the Dropbox client from a map in memory, so that uploads, moves and
 * deletions show in later reads. JSON calls are set up through `route`, while sign-in, download
 * and upload have handlers of their own because their parameters or contents travel differently.
 * Every change that stores text goes through `store`, which gives out ids and versions.
 */
import { FakeService } from '../FakeService.testing';
import type { DropboxStat } from './DropboxFile';

/**
 * Gives one character for each byte, as a binary answer is read: `é` becomes the characters 195
 * and 169.
 */
const toBytes = (text: string): string => String.fromCharCode(...new TextEncoder().encode(text));

/** A Dropbox and the sign-in address of a deployment, in memory. */
export class FakeDropbox extends FakeService {
  /** The stored files, by their paths in lower case. */
  readonly files = new Map<string, { stat: DropboxStat; text: string }>();
  /**
   * After a change, requests with the earlier token get a 401, while sign-in hands out the new
   * one.
   */
  token = 'token-1';
  /**
   * Only ever goes up, so no version is given out twice.
   */
  private count = 0;

  constructor() {
    super();
    this.on('GET', /^\/sign-in$/, ({ url }) =>
      url.searchParams.has('getState')
        ? { status: 200, body: 'state-1' }
        : { status: 200, body: { access_token: this.token } },
    );
    this.route('users/get_current_account', () => ({ account_id: 'u', name: { display_name: 'Anna' } }));
    this.route('files/get_metadata', ({ path }) => this.findFile(path)?.stat);
    // A missing file gives false, which `route` turns into a 409; the empty object stands for
    // success.
    this.route('files/delete', ({ path }) => this.files.delete(path.toLowerCase()) && {});
    this.route('files/move', ({ from_path, to_path }) => {
      const { text } = this.findFile(from_path)!;
      // Has to come before `store`: if the two paths differ in case only, deleting afterwards
      // would remove the moved file.
      this.files.delete(from_path.toLowerCase());
      return this.store(to_path, text);
    });
    this.route('files/list_revisions', ({ path }) => ({ entries: [this.findFile(path)!.stat, { rev: 'old' }] }));
    this.on('POST', /\/files\/download$/, ({ headers }) => {
      const file = this.findFile(JSON.parse(headers['Dropbox-API-Arg']).path);
      if (!file) return { status: 409, body: { error_summary: 'path/not_found/.' } };
      return {
        ...{ status: 200, body: toBytes(file.text) },
        headers: { 'Dropbox-API-Result': JSON.stringify(file.stat) },
      };
    });
    this.on('POST', /\/files\/upload$/, async ({ headers, body }) => {
      const { path, mode } = JSON.parse(headers['Dropbox-API-Arg']);
      // With `r3` stored, an upload over `r2` is a conflict and one over `r3` goes through. The
      // mode `overwrite` names no version and skips the check.
      const isOther = mode.update && mode.update !== this.findFile(path)?.stat.rev;
      if (isOther) return { status: 409, body: { error_summary: 'path/conflict/file/.' } };
      return { status: 200, body: this.store(path, await new Blob([body]).text()) };
    });
    this.on('POST', /^\/dropbox\//, ({ headers }) =>
      headers.Authorization === `Bearer ${this.token}` ? null : { status: 401 },
    );
  }

  private route(name: string, answer: (parameters: any) => unknown): void {
    this.on('POST', new RegExp(`/${name}$`), ({ body }) => {
      // Calls without a body, such as the one for the account, get null as their parameters.
      const result = answer(JSON.parse(body ?? 'null'));
      return result ? { status: 200, body: result } : { status: 409, body: { error_summary: 'path/not_found/.' } };
    });
  }

  private findFile(path: string): { stat: DropboxStat; text: string } | undefined {
    // Case is ignored for paths alone; an id or a `rev:` name has to match exactly.
    const isNamed = ({ stat }: { stat: DropboxStat }): boolean =>
      [stat.id, stat.path_lower, `rev:${stat.rev}`].includes(path.startsWith('/') ? path.toLowerCase() : path);
    return [...this.files.values()].find(isNamed);
  }

  store(path: string, text: string): DropboxStat {
    const path_lower = path.toLowerCase();
    const version = ++this.count;
    // Writing to the same path keeps the id but renews the version: `id:1` with `r1`, then `id:1`
    // with `r2`.
    const id = this.files.get(path_lower)?.stat.id ?? `id:${version}`;
    const stat = { id, name: path.split('/').at(-1)!, path_display: path, path_lower, rev: `r${version}` };
    this.files.set(path_lower, { stat, text });
    return stat;
  }
}

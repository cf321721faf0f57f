/*
 * Answers the client's requests from a map of files, so that tests run without a network. The
 * constructor registers the routes and then a check of the token that covers the file requests.
 * `store` is the one place where entries are made: each call gives a new etag and revision id,
 * which is how a test plays somebody else who writes. Uploads are taken apart by `upload` and end
 * in `store` as well.
 */
import { FakeService } from '../FakeService.testing';
import type { DriveDescriptor } from './descriptors';

/** Google Drive and the sign-in address of the deployment, in memory. */
export class FakeDrive extends FakeService {
  readonly files = new Map<string, { descriptor: DriveDescriptor; content: string }>();
  /** The token that the service takes; the sign-in address gives it to whoever is remembered. */
  token = 'token-1';
  /**
   * While false, the sign-in address answers 401, which makes the client ask the user.
   */
  isRemembered = false;
  user = { id: 'u1', locale: 'ru', emailAddress: 'anna@example.org', displayName: 'Anna' };
  private count = 0;

  constructor() {
    super();
    this.on('GET', /^\/google$/, ({ url }) => {
      // The state is given out even when nobody is remembered, as signing in by hand needs it too.
      if (url.searchParams.has('getState')) return { status: 200, body: 'state-1' };
      return this.isRemembered ? { status: 200, body: this.createToken() } : { status: 401 };
    });
    this.on('GET', /userinfo$/, () => ({ status: 200, body: { id: this.user.id, locale: this.user.locale } }));
    this.on('GET', /\/about$/, () => ({ status: 200, body: { user: this.user } }));
    this.on('GET', /^\/download\/(\w+)$/, (_request, [, id]) => ({ status: 200, body: this.files.get(id)!.content }));
    this.on('GET', /\/drive\/v2\/files\/(\w+)$/, (_request, [, id]) => {
      const file = this.files.get(id);
      return file ? { status: 200, body: file.descriptor } : null;
    });
    // Changes the stored descriptor in place, so etag and revision id stay as they are unless the
    // body names them.
    this.on('PATCH', /\/drive\/v2\/files\/(\w+)$/, ({ body }, [, id]) => ({
      status: 200,
      body: Object.assign(this.files.get(id)!.descriptor, JSON.parse(body)),
    }));
    this.on('POST', /\/files\/(\w+)\/copy$/, ({ body }, [, id]) => {
      const { descriptor, content } = this.files.get(id)!;
      return { status: 200, body: this.store({ ...descriptor, ...JSON.parse(body) }, content) };
    });
    this.on('POST', /^\/upload\/drive\/v2\/files$/, ({ body }) => ({ status: 200, body: this.upload(body) }));
    this.on('PUT', /^\/upload\/drive\/v2\/files\/(\w+)$/, ({ body, headers }, [, id]) => {
      const { etag } = this.files.get(id)!.descriptor;
      // A write without If-Match is always taken. One with an outdated etag gets 412, and nothing
      // is stored.
      const isOther = headers['If-Match'] && headers['If-Match'] !== etag;
      return isOther ? { status: 412, body: { error: { code: 412 } } } : { status: 200, body: this.upload(body, id) };
    });
    // Null passes the request on to the routes above. This relies on handlers that are added later
    // being asked first.
    for (const method of ['GET', 'PUT', 'POST', 'PATCH', 'DELETE']) {
      this.on(method, /drive\/v2|^\/download/, ({ headers }) =>
        headers.Authorization === `Bearer ${this.token}` ? null : { status: 401, body: { error: { code: 401 } } },
      );
    }
  }

  createToken(): object {
    return { access_token: this.token, expires_in: 3600 };
  }

  /**
   * The first file gets the id f1, and as the counter moves on for the version, the etag e2 and
   * the revision r2. With a given id the entry is replaced and only the version is new.
   */
  store(descriptor: Partial<DriveDescriptor>, content: string, id = `f${++this.count}`): DriveDescriptor {
    const version = ++this.count;
    const stored = {
      ...{ title: 'plan.kestle', mimeType: 'application/vnd.brevant.qzfile', editable: true },
      ...descriptor,
      ...{ id, etag: `e${version}`, headRevisionId: `r${version}`, downloadUrl: `${location.origin}/download/${id}` },
    };
    this.files.set(id, { descriptor: stored, content });
    return stored;
  }

  private upload(body: string, id?: string): DriveDescriptor {
    // Picks two parts out of the multipart body: the metadata, which must be JSON on a single
    // line, and the content in base64.
    const [, metadata, content] = /\r\n\r\n(\{.*\})\r\n--[\s\S]*base64\r\n\r\n([\s\S]*)\r\n--.*--$/.exec(body)!;
    // `atob` gives one character per byte. The bytes have to be decoded as UTF-8, or text such as
    // Cyrillic would be garbled.
    const text = new TextDecoder().decode(Uint8Array.from(atob(content), character => character.charCodeAt(0)));
    // An update may name only some fields; the others are kept from the stored descriptor.
    const previous = id ? this.files.get(id)!.descriptor : {};
    return this.store({ ...previous, ...JSON.parse(metadata) }, text, id);
  }
}

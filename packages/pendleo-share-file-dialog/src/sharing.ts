/*
 * Reads and replaces the external links of a document over the HTTP interface of the service.
 * Requests go through `send`, which throws on a refusal, and lists of links through `loadLinks`,
 * which also checks their shape; a failure therefore reaches the caller as a rejected promise.
 * Nothing is kept between calls: `replaceLink` loads the list anew, since it needs the Uid of the
 * link that has to go.
 */
import {
  AccessRight,
  getAccessRightFromShareLinkResponse,
  mapAccessRightToShareLinkAccessType,
  type ShareLinkResponse,
} from './accessRights';

/**
 * Text rather than a number, because it goes into a query as it is; the same holds for the next
 * one.
 */
const linkType = '2';
const linkLifeTime = '10';

/** A refused request must not look like a change that was made: the link would stay open. */
async function send(
  apiUrl: string,
  path: string,
  query: Record<string, string>,
  method: string = 'GET',
): Promise<Response> {
  // `URLSearchParams` escapes the values, so a Uid may contain any characters.
  const response = await fetch(`${apiUrl}${path}?${new URLSearchParams(query)}`, { method });
  // `fetch` rejects only when no response arrives; a status such as 500 counts as success for it
  // and has to be checked here.
  if (!response.ok) throw new Error(`${path}: ${response.status}`);
  return response;
}

async function loadLinks(apiUrl: string, documentId: number): Promise<ShareLinkResponse> {
  // The number is written as text, as `send` takes only strings.
  const query = { entityId: String(documentId), entityType: 'Document' };
  const answer = await (await send(apiUrl, '/api/v1/Share', query)).json();
  // An answer of another shape, null included, fails here with a clear message and not later in a
  // search through the list.
  if (!Array.isArray(answer?.ShareLinks)) throw new Error('ShareLinks is missing');
  return answer;
}

export const loadAccessRight = async (apiUrl: string, documentId: number): Promise<AccessRight> =>
  getAccessRightFromShareLinkResponse(await loadLinks(apiUrl, documentId));

/** Links can't be changed: the one of the present right goes, and one of the new right comes. */
export async function replaceLink(
  apiUrl: string,
  documentId: number,
  from: AccessRight,
  to: AccessRight,
): Promise<void> {
  // Loaded before anything changes: if this fails, the links are as they were.
  const { ShareLinks } = await loadLinks(apiUrl, documentId);
  if (from !== AccessRight.NONE) {
    const type = mapAccessRightToShareLinkAccessType(from);
    const link = ShareLinks.find(({ AccessType }) => AccessType === type);
    // Without a link of that type there is nothing to delete, and the new one is made all the
    // same. A refused deletion throws, so no second link is added to the one that stayed.
    if (link) await send(apiUrl, '/api/v1/Link', { Uid: link.Uid }, 'DELETE');
  }
  // Comes after the deletion. From `WRITE` to `READ`, a link of type 4 is deleted and one with
  // accessType "0" is made. If the second step fails, the document is left without the old link,
  // which is why the caller loads the right again after an error.
  if (to !== AccessRight.NONE) {
    const accessType = String(mapAccessRightToShareLinkAccessType(to));
    const query = { id: String(documentId), type: linkType, lifeTime: linkLifeTime, accessType };
    await send(apiUrl, '/api/v1/Generate', query);
  }
}

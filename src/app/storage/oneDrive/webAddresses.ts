import type { DriveItem } from './items';

const withoutLast = (path: string): string => path.slice(0, path.lastIndexOf('/'));

/** What follows the host in an address. */
const getPath = (url: string): string => url.slice(url.indexOf('/', 'https://'.length));

const downloadPage = '/_layouts/15/download.aspx?';

/** The pages of the kinds of drives that show a file where it lies. Null when the item doesn't tell enough. */
const pages: Record<string, (item: DriveItem, webUrl: string, personalUrl: string) => string | null> = {
  personal: ({ id, parentReference }, _webUrl, personalUrl) =>
    `${personalUrl}/?cid=${encodeURIComponent(parentReference?.driveId ?? '')}&id=${encodeURIComponent(id)}`,

  documentLibrary: ({ name, parentReference }, webUrl) => {
    const folder = parentReference?.path?.split('/root:')[1];
    if (folder === undefined) return null;
    const library = webUrl.slice(0, -(folder.length + encodeURIComponent(name).length + 1));
    const path = getPath(webUrl);
    return `${library}/Forms/AllItems.aspx?id=${path}&parent=${withoutLast(path)}`;
  },

  business: (item, webUrl) => {
    const [site, download] = item['@microsoft.graph.downloadUrl']?.split(downloadPage) ?? [];
    const path = getPath(webUrl);
    return download === undefined ? null : `${site}/_layouts/15/onedrive.aspx?id=${path}&parent=${withoutLast(path)}`;
  },
};

/** Where the user sees a file among the others of its folder: the folder itself where no better page is known. */
export function getWebAddress(item: DriveItem, personalUrl: string): string | null {
  const { webUrl, parentReference } = item;
  if (!webUrl) return null;
  const page = pages[parentReference?.driveType ?? '']?.(item, webUrl, personalUrl);
  return page ?? withoutLast(webUrl);
}

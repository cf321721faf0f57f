/** Where a document is kept. The values are stored, so they never change. */
export const MODE_GOOGLE = 'google';
export const MODE_DROPBOX = 'dropbox';
export const MODE_ONEDRIVE = 'onedrive';
export const MODE_GITHUB = 'github';
export const MODE_GITLAB = 'gitlab';
export const MODE_TRELLO = 'trello';
export const MODE_HOLDBAY = 'holdbay';
export const MODE_DEVICE = 'device';
export const MODE_BROWSER = 'browser';
export const MODE_EMBED = 'embed';
export const MODE_ATLAS = 'atlas';

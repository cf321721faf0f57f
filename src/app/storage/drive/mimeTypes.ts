/** Types of documents at the service. They are stored there, so they never change. */
export const xmlMimeType = 'application/vnd.brevant.qzfile';

/** Documents at the service may have one of these types, too. They get the one above when they are saved. */
export const oldMimeTypes = [
  'application/qze',
  'application/qzr',
  'application/vnd.brevant.qzfile.realtime',
  'application/vnd.brevant.qzfile.rtlegacy',
];

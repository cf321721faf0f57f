/** Types of documents at the service. They are stored there, so they never change. */
export const xmlMimeType = 'application/vnd.brevant.qzfile';

/** Types of earlier versions. Their files become ones of the present type when they are saved. */
export const oldMimeTypes = [
  'application/qze',
  'application/qzr',
  'application/vnd.brevant.qzfile.realtime',
  'application/vnd.brevant.qzfile.rtlegacy',
];

/** "Cloud Pub/Sub" is "cloud_pub_sub". */
export const toStencilName = (title: string): string =>
  title
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '_')
    .replace(/_$/, '');

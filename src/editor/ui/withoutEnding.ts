/** The title of a document without the endings of its file. */
export const withoutEnding = (title: string): string =>
  title.replace(/\.(xml|html|svg|png)$/i, '').replace(/\.kestle$/i, '');

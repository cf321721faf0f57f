/**
 * Label markup comes out of documents and ends up as elements of the page. Whatever turns it into elements
 * passes it through `sanitize` first, so an application cleans labels, previews and exports in one place.
 */
export const labelMarkup = {
  /** Returns the markup that may become elements; the library itself changes nothing. */
  sanitize: (markup: string): string => markup,
};

/** Links can hold whole diagrams behind the "#" of an address, which nobody but the user may see. */
export const withoutFragments = (text: string): string =>
  text.replaceAll(/(\b[a-z][a-z\d+.-]*:\/\/[^\s#]*)#\S*/gi, '$1');

/** Engines quote in errors what they could not read, which may be a text of the user. Names of the code stay. */
export const withoutQuotes = (text: string): string =>
  withoutFragments(text)
    .replaceAll(/".*?(?= is not valid JSON)/gs, '"…"')
    .replaceAll(/(?<![\p{L}\d])(['"])(?![\w$.-]*\1).*?\1(?![\p{L}\d])/gsu, '$1…$1');

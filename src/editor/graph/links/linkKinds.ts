/** Links that the editor follows itself begin with these. The id of a page comes behind the first. */
export const PAGE_LINK = 'data:page/id,';
/** The id of the page to which such a link leads. */
export const getLinkedPageId = (link: string): string => link.slice(link.indexOf(',') + 1);
/** What a click does in the diagram, as a JSON object, comes behind this. */
export const ACTION_LINK = 'data:action/json,';

/** Names that the format of the package prescribes, and its unit. */

/** Units of a diagram in an inch: 40 in a centimetre. */
export const CONVERSION_FACTOR = 40 * 2.54;

/**
 * Readers compare namespaces as plain strings, so a single changed letter makes the elements
 * unknown to them.
 */
export const XMLNS = 'http://schemas.microsoft.com/office/visio/2012/main';
export const XMLNS_R = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
export const RELS_XMLNS = 'http://schemas.openxmlformats.org/package/2006/relationships';
export const CONTENT_TYPES_XMLNS = 'http://schemas.openxmlformats.org/package/2006/content-types';

/**
 * Common start of the types below, which tell a reader what role the target of a relationship has.
 */
const relationships = 'http://schemas.microsoft.com/visio/2010/relationships';
export const DOCUMENT_TYPE = `${relationships}/document`;
export const MASTERS_TYPE = `${relationships}/masters`;
export const MASTER_TYPE = `${relationships}/master`;
export const PAGE_LIST_TYPE = `${relationships}/pages`;
export const PAGES_TYPE = `${relationships}/page`;
export const WINDOWS_TYPE = `${relationships}/windows`;

/**
 * Paths in the archive have no leading slash, unlike the part names in the content types.
 */
export const VISIO_PAGES = 'visio/pages/';
export const VISIO_PAGES_RELS = 'visio/pages/_rels/';
export const VISIO_MEDIA = 'visio/media/';
export const CONTENT_TYPES_XML = '[Content_Types].xml';
export const PART_NAME = 'PartName';
/**
 * Value for `xml:space`: white space in the text counts and must be kept.
 */
export const XML_SPACE = 'preserve';

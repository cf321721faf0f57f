import DOMPurify, { type Config } from 'dompurify';
import { labelMarkup } from '../../../core/util/labelMarkup';
import '../../settings';
import { Graph } from '../Graph';

/** How many characters of checked markup are kept. Each label is checked again wherever it is shown and measured. */
const MEMORY = 8_000_000;

const createSanitizer = (config: Config): typeof DOMPurify => {
  const sanitizer = DOMPurify(window);
  sanitizer.setConfig({ ...globalThis.DOM_PURIFY_CONFIG, ...config });
  return sanitizer;
};

/** Settings of the page apply until the first use. */
const lazily = (config: () => Config): (() => typeof DOMPurify) => {
  let sanitizer: typeof DOMPurify | undefined;
  return () => {
    sanitizer ??= createSanitizer(config());
    return sanitizer;
  };
};

const forbiddenTags = (): string[] => (globalThis.DOM_PURIFY_CONFIG.FORBID_TAGS as string[] | undefined) ?? [];

/** Labels become part of the editor's page, where a style sheet would reach everything else. */
const getMarkupSanitizer = lazily(() => ({
  FORBID_TAGS: [...forbiddenTags(), 'style'],
  HTML_INTEGRATION_POINTS: { foreignobject: true },
}));

const getTextSanitizer = lazily(() => ({ FORBID_TAGS: [...forbiddenTags(), 'style', 'foreignObject'] }));

const getNodeSanitizer = lazily(() => ({ IN_PLACE: true, HTML_INTEGRATION_POINTS: { foreignobject: true } }));

/**
 * HTML inside SVG can be nested so that reading the result gives other elements than were checked. It is only let
 * through when it reads back as itself.
 */
const purify = (markup: string): string => {
  const clean = getMarkupSanitizer().sanitize(markup);
  if (!/<foreignobject/i.test(clean) || getMarkupSanitizer().sanitize(clean) === clean) return clean;
  return getTextSanitizer().sanitize(clean);
};

const known = new Map<string, string>();
let knownLength = 0;

const remember = (markup: string, clean: string): void => {
  if (knownLength > MEMORY) {
    known.clear();
    knownLength = 0;
  }
  known.set(markup, clean);
  knownLength += markup.length + clean.length;
};

/** What comes out of documents, pasted text and libraries is made safe here, before it becomes part of the page. */
const sanitizing = {
  /**
   * The markup without anything that runs, sends or restyles the page. Inline styles, tables, links, pictures and data
   * attributes stay. The label editor sets `editing`, for layers that treat its text differently.
   */
  sanitizeHtml(markup: string, _editing = false): string {
    if (!/[<&]/.test(markup)) return markup;
    let clean = known.get(markup);
    if (clean === undefined) {
      clean = purify(markup);
      remember(markup, clean);
      // What was made safe for display is checked again where it is measured.
      if (clean !== markup) remember(clean, clean);
    }
    return clean;
  },

  /** Makes an element and everything in it safe in place. Unlike labels, SVG pictures keep their style sheets. */
  sanitizeNode<T extends Node>(node: T): T {
    getNodeSanitizer().sanitize(node);
    return node;
  },

  /** The link, or null when opening it would run it as a script. */
  sanitizeLink(href: string | null | undefined): string | null {
    return href && getNodeSanitizer().isValidAttribute('a', 'href', href) ? href : null;
  },
};

type Sanitizing = typeof sanitizing;
declare module '../Graph' {
  namespace Graph {
    let sanitizeHtml: Sanitizing['sanitizeHtml'];
    let sanitizeNode: Sanitizing['sanitizeNode'];
    let sanitizeLink: Sanitizing['sanitizeLink'];
  }
}
Object.assign(Graph, sanitizing);

labelMarkup.sanitize = markup => Graph.sanitizeHtml(markup);

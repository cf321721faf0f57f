/**
 * Page-wide settings, read by name everywhere. A script that runs earlier may set them: what it set stays, except for
 * the language.
 */

declare global {
  /** The start-up parameters: the raw texts of the page's query string. */
  var urlParams: Record<string, string>;
  var DOM_PURIFY_CONFIG: Record<string, unknown>;
  var MAX_REQUEST_SIZE: number;
  var MAX_AREA: number;
  var EXPORT_URL: string;
  var SAVE_URL: string;
  var OPEN_URL: string;
  var RESOURCES_PATH: string;
  var RESOURCE_BASE: string;
  var STENCIL_PATH: string;
  var IMAGE_PATH: string;
  /** The folder of the pictures that palettes offer. */
  var GRAPH_IMAGE_PATH: string;
  var STYLE_PATH: string;
  var CSS_PATH: string;
  var OPEN_FORM: string;
  var qzBasePath: string;
  var qzImageBasePath: string;
  var qzLanguage: string;
  var qzLanguages: string[];
}

const settings: Partial<typeof globalThis> = globalThis;

const preset = <K extends keyof typeof globalThis>(name: K, value: (typeof globalThis)[K]): void => {
  settings[name] ??= value;
};

preset('urlParams', {});
preset('DOM_PURIFY_CONFIG', {
  ADD_TAGS: ['use', 'foreignObject'],
  FORBID_TAGS: ['form'],
  ALLOWED_URI_REGEXP: /^((?!javascript:).)*$/i,
  ADD_ATTR: ['target', 'content', 'pointer-events', 'requiredFeatures'],
});
preset('MAX_REQUEST_SIZE', 10 * 1024 * 1024);
preset('MAX_AREA', 15000 * 15000);
preset('EXPORT_URL', '/export');
preset('SAVE_URL', '/save');
preset('OPEN_URL', '/open');
preset('RESOURCES_PATH', 'resources');
preset('RESOURCE_BASE', `${RESOURCES_PATH}/grapheditor`);
preset('STENCIL_PATH', 'stencils');
preset('IMAGE_PATH', 'images');
preset('GRAPH_IMAGE_PATH', 'img');
preset('STYLE_PATH', 'styles');
preset('CSS_PATH', 'styles');
preset('OPEN_FORM', 'open.html');
preset('qzBasePath', 'qzgraph');
preset('qzImageBasePath', 'qzgraph/images');
preset('qzLanguages', ['ru', 'en']);
globalThis.qzLanguage = 'ru';

export {};

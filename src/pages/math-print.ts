/**
 * Typesets the formulas of a document that is printed. The editor adds this script to the window into which it has
 * drawn the pages. With `IMMEDIATE_PRINT`, the window prints as soon as the formulas are there.
 */

interface PrintWindow extends Window {
  IMMEDIATE_PRINT?: boolean;
  MathJax?: any;
}

/** The editor's window; a preview lies inside of it. */
interface EditorWindow {
  urlParams: Record<string, string>;
  KESTLE_MATH_URL: string;
}

const page: PrintWindow = window;
const editor = (page.opener ?? page.parent) as EditorWindow;
const output = editor.urlParams['math-output'] === 'html' ? 'output/chtml' : 'output/svg';

page.MathJax = {
  options: { skipHtmlTags: { '[+]': ['text'] }, ignoreHtmlClass: 'geDisableMathJax' },
  loader: { load: [output, 'input/tex-full', 'input/asciimath', 'ui/safe'] },
  startup: {
    async pageReady() {
      await page.MathJax.startup.defaultPageReady();
      if (!page.IMMEDIATE_PRINT) return;
      page.print();
      page.close();
    },
  },
};

const script = document.createElement('script');
script.src = `${editor.KESTLE_MATH_URL}/startup.js`;
document.getElementsByTagName('script')[0]?.before(script);

export {};

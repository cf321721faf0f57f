import { SvgToKestleConverter } from './SvgToKestleConverter';

export { SvgToKestleConverter };

/** Makes SVG documents, separated by blank lines, the pages of a diagram file. */
export const convertSvgToKestle = async (svgContent: string): Promise<string> =>
  new SvgToKestleConverter(svgContent).generateQzFile();

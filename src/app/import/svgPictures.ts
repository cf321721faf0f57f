import { isWholeMarkup } from '../../core/io/isWholeMarkup';
import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { readViewBox } from '../../editor/graph/svg/readViewBox';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

interface ParsedPicture {
  svg: SVGSVGElement;
  isWhole: boolean;
}

export interface SvgPicture {
  data: string;
  width: number;
  height: number;
}

function parseSvg(text: string): ParsedPicture {
  const parse = (type: DOMParserSupportedType): SVGSVGElement | undefined => {
    const document = new DOMParser().parseFromString(text, type);
    if (document.getElementsByTagName('parsererror').length) return undefined;
    return document.getElementsByTagNameNS(qzConstants.NS_SVG, 'svg')[0] as SVGSVGElement | undefined;
  };
  const svg = parse('image/svg+xml');
  if (svg) return { svg, isWhole: true };
  // HTML forgives what pictures copied out of web pages lack, and an early end.
  const forgiven = parse('text/html');
  if (!forgiven?.firstElementChild) throw new Error(qzResources.get('noPictureInFile'));
  return { svg: forgiven, isWhole: isWholeMarkup(text) };
}

/** A length in pixels, whatever its unit is; 0 for none and for a share of what is around. */
const toPixels = ({ baseVal }: SVGAnimatedLength): number =>
  baseVal.unitType === SVGLength.SVG_LENGTHTYPE_PERCENTAGE ? 0 : baseVal.value;

const measure = (ui: EditorUi, data: string): Promise<HTMLImageElement> =>
  new Promise((resolve, reject) => ui.loadImage(data, resolve, reject));

/** An SVG text as a picture that says how large it is. Of a damaged one, the picture shows what can be read. */
export async function readSvg(ui: EditorUi, text: string): Promise<SvgPicture> {
  const { svg, isWhole } = parseSvg(text);
  if (!isWhole) ui.alert(qzResources.get('incompletePicture'));
  const write = (): string => Editor.createSvgDataUri(new XMLSerializer().serializeToString(svg));
  const box = readViewBox(svg);
  let [width, height] = [toPixels(svg.width), toPixels(svg.height)];
  if ((!width || !height) && box.length > 3) [width, height] = box.slice(2);
  if (!width || !height) ({ width, height } = await measure(ui, write()));
  if (box.length < 4) svg.setAttribute('viewBox', `0 0 ${width} ${height}`);
  return { data: write(), width, height };
}

import { deflateSync, strToU8 } from 'fflate';
import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { readAsDataUri } from '../../files/readAsDataUri';

export type PlantUmlFormat = 'png' | 'svg' | 'txt';

const digits = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz-_';
const PLACEHOLDER = /^REPLACE_/;

/** The text as PlantUML servers take it in their addresses. */
export function encodePlantUml(text: string): string {
  const bytes = deflateSync(strToU8(text), { level: 9 });
  let encoded = '';
  for (let i = 0; i < bytes.length; i += 3) {
    const group = (bytes[i] << 16) | ((bytes[i + 1] ?? 0) << 8) | (bytes[i + 2] ?? 0);
    for (const shift of [18, 12, 6, 0]) encoded += digits[(group >> shift) & 63];
  }
  return encoded;
}

/** The size of a picture; that of an SVG picture without one of its own stands in its root. */
async function measure(uri: string, blob: Blob): Promise<[width: number, height: number]> {
  const image = new Image();
  image.src = uri;
  await image.decode().catch(() => {});
  if (image.width || image.height) return [image.width, image.height];
  const [svg] = qzUtils.parseXml(await blob.text()).getElementsByTagName('svg');
  if (!svg) throw new Error(qzResources.get('unreadableText'));
  return [Number.parseFloat(svg.getAttribute('width') ?? ''), Number.parseFloat(svg.getAttribute('height') ?? '')];
}

const plantUml = feature<EditorUi>()({
  /** Has the server draw a PlantUML text: a text for "txt", else a picture and its size. */
  generatePlantUmlImage(
    data: string,
    type: PlantUmlFormat,
    success: (result: string, width?: number, height?: number) => void,
    error: (error: unknown) => void,
  ): void {
    const generate = async (): Promise<void> => {
      const folder = type === 'txt' || type === 'png' ? type : 'svg';
      const response = await fetch(`${PLANT_URL}/${folder}/${encodePlantUml(data)}`);
      if (!response.ok) throw new Error(`${qzResources.get('error')} ${response.status}`);
      if (type === 'txt') {
        success(await response.text());
        return;
      }
      const blob = await response.blob();
      const uri = await readAsDataUri(blob);
      success(uri, ...(await measure(uri, blob)));
    };
    generate().catch(error);
  },
});

type PlantUml = typeof plantUml;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends PlantUml {}
  namespace EditorUi {
    /** There is a server that draws PlantUML texts. */
    let enablePlantUml: boolean;
  }
}
extend(EditorUi, plantUml);
EditorUi.enablePlantUml = !!globalThis.PLANT_URL && !PLACEHOLDER.test(PLANT_URL);

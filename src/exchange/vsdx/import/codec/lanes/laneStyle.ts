import { qzUtils } from '../../../../../core/util/qzUtils';
import type { TitleBar } from './titleBar';

const paintKeys = [
  ...['fillColor', 'fillOpacity', 'gradientColor', 'gradientDirection'],
  ...['strokeColor', 'strokeWidth', 'strokeOpacity', 'dashed', 'dashPattern'],
];
const fontKeys = ['fontColor', 'fontSize', 'fontFamily', 'fontStyle'];

const LANE = 'swimlane;html=1;whiteSpace=wrap;collapsible=0;';
const STACK = 'childLayout=stackLayout;resizeParent=1;resizeParentMax=0;resizeLast=0;';

/** Gives a cell the colours, lines and letters of a title bar. */
export function addTitleLook(style: string, { bar, label, body }: TitleBar): string {
  const look = new Map<string, string | undefined>([
    ...paintKeys.map(key => [key, bar.get(key)] as const),
    ...fontKeys.map(key => [key, label?.style.get(key)] as const),
  ]);
  // The markup of a name says what is bold in it, but titles of lanes are bold by themselves.
  if (label) look.set('fontStyle', label.style.get('fontStyle') ?? '0');
  if (body?.get('fillColor') !== 'none') look.set('swimlaneFillColor', body?.get('fillColor'));
  // Bars without lines of their own are framed by what is behind them.
  if (body && bar.get('strokeColor') === 'none') look.set('strokeColor', body.get('strokeColor'));
  return [...look].reduce((text, [key, value]) => (value ? qzUtils.setStyle(text, key, value) : text), style);
}

export const createLaneStyle = (title: TitleBar): string =>
  addTitleLook(`${LANE}horizontal=${title.isAbove ? 1 : 0};startSize=${title.depth};`, title);

export const createPoolStyle = (title: TitleBar | null, isRow: boolean): string => {
  const stack = `${STACK}horizontalStack=${isRow ? 1 : 0};`;
  return title ? createLaneStyle(title) + stack : `${LANE}startSize=0;fillColor=none;${stack}`;
};

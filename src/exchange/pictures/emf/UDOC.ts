import type { DrawingState, Path } from './DrawingState';
import { identity, type Matrix, mapPoint } from './matrices';

const getState = (): DrawingState => ({
  font: { Tc: 0, Tw: 0, Tf: 'Helvetica-Bold', Tfs: 1, Tk: 0, Tal: 0, Tun: 0, Tm: identity() },
  fill: { color: [0, 0, 0], alpha: 1 },
  stroke: { color: [0, 0, 0], alpha: 1 },
  lineCap: 'butt',
  lineJoin: 'miter',
  lineWidth: 1,
  lineDash: [],
  miterLimit: 10,
  fillRule: 'evenodd',
  transformMatrix: identity(),
  cpos: [0, 0],
  windowOrigin: [0, 0],
  windowExtent: [1, 1],
  viewportOrigin: [0, 0],
  viewportExtent: [1, 1],
  pth: { cmds: [], crds: [] },
  clips: [],
});

/** From the logical window to the pixels of the viewport. */
const getMapping = (state: DrawingState): Matrix => {
  const [scaleX, scaleY] = [0, 1].map(axis => state.viewportExtent[axis] / state.windowExtent[axis]);
  const [x, y] = state.windowOrigin;
  return [scaleX, 0, 0, scaleY, state.viewportOrigin[0] - x * scaleX, state.viewportOrigin[1] - y * scaleY];
};

const adjustCoordinates = (state: DrawingState, x: number, y: number): [number, number] =>
  mapPoint(getMapping(state), x, y);

function add(path: Path, command: string, ...coordinates: number[]): void {
  path.cmds.push(command);
  path.crds.push(...coordinates);
}

const transformPath = ({ cmds, crds }: Path, matrix: Matrix): Path => ({
  cmds: [...cmds],
  crds: crds.flatMap((x, i) => (i % 2 ? [] : mapPoint(matrix, x, crds[i + 1]))),
});

/** Adds part of an ellipse, turned clockwise for a positive sweep, to a path that has reached its start. */
function addArc(path: Path, x: number, y: number, rx: number, ry: number, start: number, sweep: number): void {
  const count = Math.max(1, Math.ceil(Math.abs(sweep) / (Math.PI / 2) - 1e-9));
  const step = sweep / count;
  // The length of the handles with which a cubic curve comes closest to an arc.
  const handle = (4 / 3) * Math.tan(step / 4);
  for (let i = 0; i < count; i++) {
    const [from, to] = [start + i * step, start + (i + 1) * step];
    add(
      path,
      'C',
      x + rx * (Math.cos(from) - handle * Math.sin(from)),
      y + ry * (Math.sin(from) + handle * Math.cos(from)),
      x + rx * (Math.cos(to) + handle * Math.sin(to)),
      y + ry * (Math.sin(to) - handle * Math.cos(to)),
      x + rx * Math.cos(to),
      y + ry * Math.sin(to),
    );
  }
}

/** The drawing state of metafiles, and the geometry with which it is changed. */
export const UDOC = { getState, G: { getMapping, adjustCoordinates, add, transformPath, addArc } };

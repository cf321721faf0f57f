import type { DrawingState, Path, Rgb } from './DrawingState';
import { concat, identity, invert, type Matrix } from './matrices';
import type { ToContext2D } from './ToContext2D';
import { UDOC } from './UDOC';

export interface Pen {
  kind: 'pen';
  isVisible: boolean;
  color: Rgb;
  width: number;
  dash: number[];
  cap: CanvasLineCap;
  join: CanvasLineJoin;
}

export interface Brush {
  kind: 'brush';
  isVisible: boolean;
  color: Rgb;
  alpha: number;
}

export interface Font {
  kind: 'font';
  name: string;
  /** Logical units: of a line when positive, of the letters when negative. */
  height: number;
  isUnderlined: boolean;
  /** Tenths of degrees, counter-clockwise. */
  orientation: number;
  /** The characters that single bytes stand for. */
  encoding: string;
}

export type DrawingObject = Pen | Brush | Font;

/** What records set besides the drawing state. */
interface Settings {
  isFilled: boolean;
  isStroked: boolean;
  isBackgroundOpaque: boolean;
  backgroundColor: Rgb;
  textColor: Rgb;
  /** The `TA_…` bits. */
  textAlign: number;
  font: Font;
  /** The window's extent is given by the units that the metafile has chosen. */
  hasFixedUnits: boolean;
  isClockwise: boolean;
  world: Matrix;
}

/** Where a metafile stands while its records are carried out one after another. */
export class Player {
  state: DrawingState = UDOC.getState();
  settings: Settings = {
    isFilled: false,
    isStroked: false,
    isBackgroundOpaque: false,
    backgroundColor: [0, 0, 0],
    textColor: [0, 0, 0],
    textAlign: 0,
    font: { kind: 'font', name: 'Arial', height: 25, isUnderlined: false, orientation: 0, encoding: 'windows-1252' },
    hasFixedUnits: true,
    isClockwise: false,
    world: identity(),
  };
  readonly objects = new Map<number, DrawingObject>();
  /** Pixels of the device for which the metafile was recorded. */
  pixelsPerMillimeter: [number, number] = [96 / 25.4, 96 / 25.4];
  /** Figures are gathered for a later record instead of being painted. */
  isGathering = false;
  private readonly saved: { state: DrawingState; settings: Settings }[] = [];

  constructor(readonly target: ToContext2D) {}

  save(): void {
    this.saved.push(structuredClone({ state: this.state, settings: this.settings }));
  }

  /** @param index from the last saved state (-1) backwards, or from the first one (1) on */
  restore(index: number): void {
    const position = index < 0 ? this.saved.length + index : index - 1;
    const found = this.saved[position];
    if (!found) return;
    Object.assign(this, found);
    this.saved.length = position;
  }

  /** Changes how logical units become pixels. Figures that are being gathered stay where they are. */
  changeMapping(change: (state: DrawingState) => void): void {
    const { state } = this;
    const before = state.transformMatrix;
    change(state);
    const mapping = UDOC.G.getMapping(state);
    const back = invert(mapping);
    // Points are mapped to the viewport before the canvas transforms them.
    state.transformMatrix = back ? concat(concat(back, this.settings.world), mapping) : identity();
    const after = invert(state.transformMatrix);
    if (after && state.pth.cmds.length) state.pth = UDOC.G.transformPath(state.pth, concat(before, after));
  }

  /** Pixels for a logical unit, negative where the axes run against each other. */
  getScale(): [number, number] {
    const [scaleX, , , scaleY] = UDOC.G.getMapping(this.state);
    return [scaleX, scaleY];
  }

  /** Adds a command with logical points to the path. */
  add(command: string, ...points: number[]): void {
    const { pth } = this.state;
    const mapping = UDOC.G.getMapping(this.state);
    UDOC.G.add(pth, command, ...UDOC.G.transformPath({ cmds: [], crds: points }, mapping).crds);
  }

  /** Paints a figure with the chosen pen and brush, or keeps it for a later record. */
  draw(build: () => void, hasArea: boolean): void {
    if (this.isGathering) build();
    else {
      this.state.pth = { cmds: [], crds: [] };
      build();
      this.paintPath(hasArea, true);
    }
  }

  paintPath(isFilled: boolean, isStroked: boolean): void {
    if (isFilled && this.settings.isFilled) this.target.Fill(this.state);
    if (isStroked && this.settings.isStroked) this.target.Stroke(this.state);
    this.state.pth = { cmds: [], crds: [] };
  }

  /** Fills a rectangle of logical units. */
  fillBox([left, top, right, bottom]: number[], color: Rgb): void {
    const { pth } = this.state;
    this.state.pth = { cmds: [], crds: [] };
    this.addPolygon([left, top, right, top, right, bottom, left, bottom]);
    this.target.Fill({ ...this.state, fill: { color, alpha: 1 } });
    this.state.pth = pth;
  }

  addPolygon(points: number[], isClosed = true): void {
    for (let i = 0; i + 1 < points.length; i += 2) this.add(i ? 'L' : 'M', points[i], points[i + 1]);
    if (isClosed) this.add('Z');
  }

  /** What is painted from now on is seen only inside a path, which is already mapped to the viewport. */
  clip(path: Path): void {
    this.state.clips = [...this.state.clips, UDOC.G.transformPath(path, this.state.transformMatrix)];
  }
}

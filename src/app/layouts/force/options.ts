import type { qzCell } from '../../../core/model/qzCell';

/** How a run of the force layout goes. */
export interface ForceOptions {
  /** Runs frame by frame, so that the window can be used meanwhile, instead of in one go. */
  doAnimations: boolean;
  /** The least number of steps in each frame. */
  skipFrames: number;
  /** Milliseconds after which a run ends. */
  maxSimulationTime: number;
  avoidOverlap: boolean;
  /** Keeps parts apart that aren't connected. */
  handleDisconnected: boolean;
  /** Room that is kept free around a shape. */
  nodeSpacing: (cell: qzCell) => number;
  /** The forces go on after the end of a run. */
  keepRunning: boolean;
  ready: () => void;
  stop: () => void;
}

export const defaultValues: ForceOptions = {
  doAnimations: true,
  skipFrames: 1,
  maxSimulationTime: 4000,
  avoidOverlap: true,
  handleDisconnected: true,
  nodeSpacing: () => 10,
  keepRunning: false,
  ready: () => {},
  stop: () => {},
};

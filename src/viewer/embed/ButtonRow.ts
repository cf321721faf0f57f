/*
 * Builds a row of small square buttons inside one absolutely placed div, which the user of the
 * class has to put into the page. Each added button starts where the one before it ended.
 */
import { qzEvent } from '../../core/util/qzEvent';
import { qzUtils } from '../../core/util/qzUtils';

const bw = 24;
const bh = 24;
const fontSize = 14;

/** Buttons over the corner of a diagram, from left to right. */
export class ButtonRow {
  readonly buttons = document.createElement('div');
  /**
   * Offset of the next button in pixels: 0, then 24, then 48. Borders count within the width, so
   * neighbours touch without overlapping.
   */
  private left = 0;

  constructor() {
    this.buttons.style.cssText = `position:absolute;left:4px;top:4px;height:${bh}px`;
  }

  addButton(label: string, funct: () => void): HTMLElement {
    const button = document.createElement('div');
    button.style.cssText =
      `position:absolute;box-sizing:border-box;left:${this.left}px;top:0;width:${bw}px;height:${bh}px;` +
      `display:grid;place-items:center;border:1px solid gray;background:white;font:${fontSize}px system-ui,sans-serif;` +
      'color:black;cursor:pointer;user-select:none';
    qzUtils.setOpacity(button, 50);
    button.textContent = label;
    qzEvent.addGestureListeners(
      button,
      event => qzEvent.consume(event),
      null,
      event => {
        funct();
        qzEvent.consume(event);
      },
    );
    this.left += bw;
    this.buttons.append(button);
    return button;
  }
}

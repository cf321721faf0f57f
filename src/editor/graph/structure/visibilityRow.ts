import { qzEvent } from '../../../core/util/qzEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import { pictures } from '../../pictures';

/** An eye that shows whether something is shown. `inverted` is for dark backgrounds. */
export const createEye = (visible: boolean, inverted: boolean): HTMLImageElement => {
  const eye = qzUtils.createImage(visible ? pictures.visible : pictures.hidden);
  eye.style.cssText = 'width:16px;height:16px;flex:none';
  if (inverted) eye.style.filter = 'invert(100%)';
  else eye.className = 'geAdaptiveAsset';
  qzUtils.setOpacity(eye, visible ? 75 : 25);
  return eye;
};

/** A line with a name and an eye. A click anywhere on it calls `toggle`. */
export const createVisibilityRow = (
  name: string,
  isVisible: () => boolean,
  inverted: boolean,
  toggle: () => void,
): HTMLElement => {
  const row = document.createElement('div');
  row.style.cssText = 'display:flex;align-items:center;gap:6px;padding:4px 6px;cursor:pointer;white-space:nowrap';
  const text = document.createElement('span');
  text.style.cssText = 'overflow:hidden;text-overflow:ellipsis';
  text.textContent = name;
  const update = (): void => row.replaceChildren(createEye(isVisible(), inverted), text);
  update();
  qzEvent.addListener(row, 'click', () => {
    toggle();
    update();
  });
  return row;
};

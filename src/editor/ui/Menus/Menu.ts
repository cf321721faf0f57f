import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzEventSource } from '../../../core/util/qzEventSource';

/** Fills a popup menu, below a parent item when it is a submenu. */
export type MenuFunction = (menu: any, parent?: any) => unknown;

/** A named menu. Fires "stateChanged" when it is enabled or disabled. */
export class Menu extends qzEventSource {
  enabled: boolean;

  constructor(
    public funct: MenuFunction,
    enabled?: boolean | null,
  ) {
    super();
    this.enabled = enabled ?? true;
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(value: boolean): void {
    if (this.enabled === value) return;
    this.enabled = value;
    this.fireEvent(new qzEventObject('stateChanged'));
  }

  execute(menu: any, parent?: any): void {
    this.funct(menu, parent);
  }
}

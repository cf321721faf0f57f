/**
 * Holds what is known about one toolbar button and fills in what its creator leaves out.
 */
interface ButtonOptions {
  label: string;
  clickHandler?: (event: Event) => void;
  enabled?: boolean;
  icon?: string | null;
  visible?: boolean;
  linkButton?: boolean;
  url?: string | null;
}

/** A button below a diagram. */
export class CorvaneViewerButton {
  label: string;
  clickHandler: ((event: Event) => void) | null;
  enabled: boolean;
  icon: string | null;
  visible: boolean;
  /** The button is a link to `url`. */
  linkButton: boolean;
  url: string | null;

  constructor({ label, clickHandler, enabled, icon, visible, linkButton, url }: ButtonOptions) {
    this.label = label;
    this.clickHandler = clickHandler ?? null;
    // Only null and undefined give way to the default, so an explicit false for `enabled` or
    // `visible` stays.
    this.enabled = enabled ?? true;
    this.icon = icon ?? null;
    this.visible = visible ?? true;
    this.linkButton = linkButton ?? false;
    this.url = url ?? null;
  }
}

/** A button that the hosting page adds to the toolbar. */
export interface ToolbarButton {
  title?: string;
  /** The address of the icon. */
  image?: string;
  enabled?: boolean;
  url?: string;
  /** What a click does; the viewer puts the listener here that it has added. */
  handler?: (event: Event) => void;
  elem?: HTMLElement;
}

/** What the page says about a diagram, in the attribute "data-qzgraph" of its element. */
export interface ViewerConfig {
  xml?: string;
  url?: string;
  title?: string;
  /** What labels show where they name the file. */
  filename?: string;
  highlight?: string;
  target?: string;
  /** False for no larger view, "open" for one in a window of its own. */
  lightbox?: boolean | 'open';
  nav?: boolean;
  zoom?: number;
  toolbar?: string;
  resize?: boolean;
  page?: number;
  edit?: string;
  editable?: boolean;
  layers?: string;
  layerIds?: string[];
  'toolbar-position'?: string;
  'toolbar-nohide'?: boolean;
  'toolbar-buttons'?: Record<string, ToolbarButton>;
  /** The diagram moves to the corner whenever its layers change. */
  'auto-crop'?: boolean;
  /** The diagram only moves when a layer would be cut off. */
  'auto-origin'?: boolean;
  /** The drawing grows and shrinks with its element. */
  responsive?: boolean;
  /** Without a value, the diagram is dark where the page is. */
  'dark-mode'?: boolean;
  'title-tooltip'?: boolean;
}

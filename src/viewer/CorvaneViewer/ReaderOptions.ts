/** What the wiki says about a diagram on one of its pages. */
export interface ReaderOptions {
  language?: string;
  /** Where the reader's texts lie, without language and extension. */
  resourcePath?: string;
  /** Answers with a `DiagramResponse`. */
  loadUrl?: string;
  /** The size of the diagram in pixels; what is missing follows from the diagram. */
  width?: number | string | null;
  height?: number | string | null;
  zoomToFit?: boolean;
  border?: boolean;
  viewerToolbar?: boolean;
}

export interface DiagramResponse {
  xml: string;
  filename: string;
}

/** Keeps an element as large as its container, by default the window. */
export class qzDivResizer {
  resizeWidth = true;
  resizeHeight = true;
  /** Set while the element is resized, since that may resize the container again. */
  handlingResize = false;

  constructor(
    public div: HTMLElement,
    public container: HTMLElement = document.documentElement,
  ) {
    new ResizeObserver(() => this.resize()).observe(container);
    this.resize();
  }

  resize(): void {
    if (this.handlingResize) return;
    this.handlingResize = true;
    const { clientWidth, clientHeight } = this.container;
    if (this.resizeWidth) this.div.style.width = `${clientWidth}px`;
    if (this.resizeHeight) this.div.style.height = `${clientHeight}px`;
    this.handlingResize = false;
  }
}

/**
 * Draws a ring of fading lines that turns in the middle of a container until the returned `stop`
 * removes it.
 */
const lines = 12;
const length = 12;
const thickness = 5;
const radius = 10;
/** How much of its colour a line keeps until its turn comes again. */
const faintest = 0.4;

/** Shows that a diagram is on its way. */
export function createSpinner(container: HTMLElement): { stop(): void } {
  const size = 2 * (radius + length);
  const parts = Array.from({ length: lines }, (_, index) => {
    // The first line has an opacity of 0.40, the sixth 0.67 and the last 1.00, which makes the
    // turning ring look like a tail.
    const opacity = faintest + ((1 - faintest) * index) / (lines - 1);
    return (
      `<rect x="${radius}" y="${-thickness / 2}" width="${length}" height="${thickness}" rx="${thickness / 2}" ` +
      `opacity="${opacity.toFixed(2)}" transform="rotate(${(360 / lines) * index})"/>`
    );
  });
  const spinner = document.createElement('div');
  spinner.className = 'spinner';
  spinner.style.cssText = 'position:absolute;left:50%;top:50%;transform:translate(-50%,-50%);z-index:2000000000';
  // With a size of 44 the view box runs from −22 to 22, so the origin that the lines turn around
  // is the centre.
  spinner.innerHTML =
    `<svg width="${size}" height="${size}" viewBox="${-size / 2} ${-size / 2} ${size} ${size}" fill="#000"><g>` +
    `<animateTransform attributeName="transform" type="rotate" from="0" to="360" dur="1s" repeatCount="indefinite"/>` +
    `${parts.join('')}</g></svg>`;
  container.append(spinner);
  return { stop: () => spinner.remove() };
}

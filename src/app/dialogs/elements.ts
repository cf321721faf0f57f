/** An icon in the colour of the text around it. */
export function createIcon(svg: string): HTMLElement {
  const icon = document.createElement('span');
  icon.className = 'geIconMask';
  icon.style.maskImage = `url("data:image/svg+xml,${encodeURIComponent(svg)}")`;
  return icon;
}

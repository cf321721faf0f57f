/** A button that is only an icon, in the colour of the text around it. */
export function createIconButton(icon: string, title: string, run: (event: MouseEvent) => void): HTMLButtonElement {
  const button = document.createElement('button');
  button.type = 'button';
  button.className = 'geIconButton';
  button.title = button.ariaLabel = title;
  button.innerHTML = icon;
  button.addEventListener('click', run);
  return button;
}

/** Icons that the graph shows on cells, as data URIs that work in the page and in exported files. */

const svg = (size: number, content: string): string =>
  'data:image/svg+xml,' +
  encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${size} ${size}">${content}</svg>`,
  );

/** A white box would glare on a dark canvas. */
const inDark = '<style>@media(prefers-color-scheme:dark){rect{fill:#2a2f37}path{stroke:#c3cad3}}</style>';
const box = `${inDark}<rect x=".5" y=".5" width="8" height="8" rx="1.5" fill="#fff" stroke="#8a94a3"/>`;
const line = (path: string) => `<path d="${path}" fill="none" stroke="#3d4654" stroke-linecap="round"/>`;

export const collapsedIcon = svg(9, box + line('M2.5 4.5h4M4.5 2.5v4'));
export const expandedIcon = svg(9, box + line('M2.5 4.5h4'));

export const warningIcon = svg(
  16,
  '<path d="M8 1.8 15 14H1z" fill="#f5b82e" stroke="#f5b82e" stroke-width="1.6" stroke-linejoin="round"/>' +
    '<path d="M8 5.8v4M8 12v.01" fill="none" stroke="#3d2c00" stroke-width="1.6" stroke-linecap="round"/>',
);

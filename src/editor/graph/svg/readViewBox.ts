/** The numbers of the area that an SVG picture shows: none where it doesn't say so. */
export const readViewBox = (svg: SVGSVGElement): number[] =>
  svg
    .getAttribute('viewBox')
    ?.trim()
    .split(/[\s,]+/)
    .map(Number) ?? [];

/** Some programs copy markup that only carries their own data, and what there is to see as plain text. */
export const showsSomething = (content: Element): boolean =>
  !!content.textContent?.trim() || content.querySelector('img, svg, hr, table') !== null;

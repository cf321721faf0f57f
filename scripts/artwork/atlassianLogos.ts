/*
 * Pairs each stencil name of the file `atlassian/logos` with the brand icon that is drawn for it;
 * the names end up in documents, so only the icons can be exchanged freely.
 */
import type { Artwork } from './artwork.ts';

export const atlassianLogos: Artwork = {
  stencils: 'atlassian/logos',
  drawings: [
    ['Jira', 'brand:jira'],
    ['Confluence', 'brand:confluence'],
    ['Bitbucket', 'brand:bitbucket'],
    ['Trello', 'brand:trello'],
    ['Opsgenie', 'brand:opsgenie'],
    ['Statuspage', 'brand:statuspage'],
    ['Sourcetree', 'brand:sourcetree'],
    ['Loom', 'brand:loom'],
  ],
};

import { Row } from './Row';

/** A line without ends, which no outline can show. */
export class InfiniteLine extends Row {
  handle(): string {
    return '';
  }
}

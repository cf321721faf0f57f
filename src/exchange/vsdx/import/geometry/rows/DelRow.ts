import { Row } from './Row';

/** A row of the master that the shape leaves out. */
export class DelRow extends Row {
  handle(): string {
    return '';
  }
}

import type { Player } from '../Player';
import type { RecordReader } from '../RecordReader';

/** Carries out records of one type. */
export type RecordHandler = (player: Player, record: RecordReader) => void;
export type RecordHandlers = Record<number, RecordHandler>;

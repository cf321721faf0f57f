/** Codes of errors that the program itself makes; others carry the status of an HTTP answer. */
export const ERROR_TIMEOUT = 'timeout';
export const ERROR_BUSY = 'busy';
export const ERROR_UNKNOWN = 'unknown';

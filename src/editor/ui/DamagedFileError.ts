/** A file whose content something has damaged. The message tells users what is known of that. */
export class DamagedFileError extends Error {}
